#pragma once

#include "platform/interface/input.h"
#include "platform/interface/lettering.h"
#include "platform/interface/ui.h"

#include <vector>

namespace platform
{

class Game;

/// A finger, or whatever else presses things on the screen.
struct Pointer
{
    int id = 0;
    /// Pixels.
    Vector2 position;
    Vector2 movement;
};

/// A component that hears pointers on its object and on those below that do not hear them themselves.
class PointerListener
{
public:
    virtual ~PointerListener() = default;
    virtual void OnPointerDown(const Pointer&) {}
    virtual void OnPointerDrag(const Pointer&) {}
    /// Goes where the down went, wherever the pointer is by then.
    virtual void OnPointerUp(const Pointer&) {}
    /// Down and up on the same object.
    virtual void OnPointerClick(const Pointer&) {}
    /// While false, the object catches clicks and does nothing with them.
    virtual bool interactable() const { return true; }
    /// Whether it follows a finger that moves that way. One that does, as a list that scrolls, takes the
    /// finger over from what it holds.
    virtual bool Follows(Vector2 /*movement*/) const { return false; }
    /// Notches that the wheel turned over it, up and to the right positive. False leaves them to those above.
    virtual bool OnWheel(Vector2 /*position*/, Vector2 /*notches*/) { return false; }
};

/// A component that lets pointers through its element in places, to what lies below.
class PointerFilter
{
public:
    virtual ~PointerFilter() = default;
    virtual bool Accepts(Vector2 screen) const = 0;
};

struct TextStyle
{
    /// Units.
    float size = 32;
    bool bold = false;
    TextAlignment alignment = TextAlignment::Center;
    Color color;
    /// Colours in the text are none.
    bool literal = false;
};

/// A small plate at the edge of an element, above everything, such as the key that presses it. For an element that is left
/// out it stands with the icon in the legend, or just below the middle of the screen.
struct ControlHint
{
    Handle<Element> element;
    std::string text;
    /// In place of the text.
    const Sprite* sprite = nullptr;
    /// What the element does.
    const Sprite* icon = nullptr;
    /// It belongs to what the player looks at.
    bool isInMiddle = false;
    bool operator==(const ControlHint&) const = default;
};

/// Writes the triangles of the interface.
class UiPen
{
public:
    UiPen(Lettering& lettering, UiDrawing& drawing) : _lettering(lettering), _drawing(drawing) {}

    /// What follows is clipped to a rectangle in pixels.
    void SetClip(Rect clip);
    void SetOpacity(float opacity) { _opacity = opacity; }

    // What follows is drawn only in a part of its plane.

    /// Clockwise from the top about the centre; 1 is all around.
    void KeepSector(Vector2 center, float share);
    /// Between two parallel lines, at these distances along the direction.
    void KeepBand(Vector2 direction, float from, float to);
    void KeepAll() { _parts.clear(); }

    // Rectangles are in the placement's units.

    /// One colour, with round corners.
    void Panel(const Placement& at, Rect place, float radius, Color color);
    /// As large as fits, cut off behind the share `fill` of its width.
    void Icon(const Placement& at, Rect place, const Sprite& sprite, Color color, float fill);
    /// What a camera sees, over the whole rectangle.
    void View(const Placement& at, Rect place, const CameraTexture& texture, Color color);
    /// Centred from top to bottom, smaller where there is no room for it.
    void Text(const Placement& at, Rect place, std::string_view text, TextStyle style);
    /// Of the text, with lines broken at the width.
    Vector2 Measure(std::string_view text, const TextStyle& style, float width, float pixelsPerUnit);

private:
    struct Letter
    {
        char32_t letter;
        std::uint32_t color;
    };
    struct Line
    {
        std::size_t first;
        std::size_t end;
        float width;
    };
    /// From here on colours come from the picture, or from the atlas.
    void Begin(const Picture* picture);
    std::uint32_t Faded(Color color) const { return Pack({color.r, color.g, color.b, color.a * _opacity}); }
    void Quad(const Placement& at, Rect place, Rect uv, std::uint32_t color);
    void Vertex(const Placement& at, Vector2 local, Vector2 uv, std::uint32_t color);
    /// Fills the lists of letters and lines.
    void Arrange(std::string_view text, const TextStyle& style, float width, float pixelsPerUnit);

    /// Where both distances along the directions are reached.
    struct Part
    {
        Vector2 directions[2];
        float distances[2];
    };

    Lettering& _lettering;
    UiDrawing& _drawing;
    /// To draw; none for all.
    std::vector<Part> _parts;
    Rect _clip;
    float _opacity = 1;
    // Of the text at hand; kept for their memory.
    std::vector<Letter> _letters;
    std::vector<Line> _lines;
    std::vector<std::uint32_t> _colors;
};

/// Everything that lies over the picture: finds what a pointer touches and makes the drawing.
class Interface
{
public:
    explicit Interface(Game& game);

    /// What fits into so many units fits into every window. Most are just as high, those narrower than 4:3 just as wide.
    static constexpr Vector2 LeastUnits{1440, 1080};
    /// Pixels.
    float unit() const;

    // ---- Pointers. Touches of the frame press by themselves; others by hand.

    void Update(const Input& input);
    void PointerDown(int pointer, Vector2 position);
    void PointerMoved(int pointer, Vector2 position);
    void PointerUp(int pointer, bool clicks = true);
    /// The mouse's, over that place. What can't go up or down goes sideways.
    void TurnWheel(Vector2 position, Vector2 notches);
    /// Whether the pointer went down on an element and is still down.
    bool IsOverUI(int pointer) const;
    /// Whether the pointer went down on what the object listens to, and neither has left since.
    bool IsHeldBy(int pointer, const Object& object) const;
    /// The uppermost element that catches a pointer there, or null.
    Element* HitTest(Vector2 position);
    /// The shown element of an object's name, if a pointer at its middle would reach it; else null.
    Element* FindTouchable(std::string_view name);
    /// All elements that a pointer at their middle would reach and somebody listens to, from the uppermost down.
    void GatherTouchable(std::vector<Element*>& found);
    /// What was pressed last, unless the press went past every control.
    Object* selected() const { return _selected.get(); }
    /// Some button was clicked.
    Event<> OnButton;
    /// Ids from here on are touches that only turn the view.
    static constexpr int FirstLookPointer = 1000;

    /// Everything that is shown, from the bottom up. Made anew only after a change.
    const UiDrawing& Draw();
    const UiAtlas& atlas() const { return _lettering.atlas(); }
    UiPen& pen() { return _pen; }
    /// Large letters above everything for this frame, to see what goes on. Counts pixels from the upper left.
    void ShowOnce(Rect place, std::string_view text);
    /// In place of those before. Each is seen for as long as its element is there.
    void SetHints(const std::vector<ControlHint>& hints);
    /// Elements of these names are not drawn, nor what lies below them; pointers find them as before. In order; null for
    /// none.
    void LeaveOut(const std::vector<std::string>* names);
    /// Brings the places of all elements up to date; nothing when nothing has changed.
    void Place();
    /// After a change that moves nothing.
    void Repaint() { _isDrawn = false; }

    // ---- Sizes that follow from contents

    void Add(Fitting& fitting);
    void Remove(Fitting& fitting);
    /// Works it out anew before the next read.
    void Refit(Fitting& fitting);

private:
    friend Canvas;
    friend Element;
    friend Stack;
    /// What an element takes over from those above it.
    struct Surroundings
    {
        /// Pixels.
        Rect clip;
        float opacity = 1;
        bool touchable = true;
        bool leftOut = false;
    };
    struct Placed
    {
        Element* element;
        Placement at;
        Surroundings in;
    };
    struct Press
    {
        Pointer pointer;
        /// Who holds it; none for a press on a mere panel.
        Handle<Object> target;
        /// False for a holder that was not interactable.
        bool isHeard;
        bool isOver;
        /// Where it went down, until it has moved so far that it is no click any more.
        std::optional<Vector2> start;
    };
    bool Catches(const Placed& placed, Vector2 position) const;
    /// Whether a pointer at its middle reaches it.
    bool IsReached(const Placed& placed);
    /// Whether somebody took the notches.
    bool OfferWheel(Vector2 position, Vector2 notches);
    void PlaceBelow(const Object& object, const Placement& parent, const Surroundings& in);
    /// Works out all sizes that follow from changed contents.
    void Arrange();
    void FollowMoved();
    /// For those whose height follows from their width.
    void FitBelow();
    void FollowCamera();
    void DrawElement(const Placed& placed);
    void DrawHints();
    void DrawHint(const ControlHint& hint, const Placed& placed);
    /// Key and icon on both sides of a point on the screen.
    void DrawLine(const ControlHint& hint, const Placed& placed, Vector2 middle);
    /// The plate, around the middle of the place.
    void DrawPlate(const ControlHint& hint, const Placement& at);
    /// Of the plate, in units of the screen.
    float WidthOf(const ControlHint& hint);
    Press* FindPress(int pointer);
    /// Tells those on the holder who listen. What one of them throws is logged and keeps it from no other.
    template <class Call>
    void Tell(const Press& press, Call call);
    /// Gives a finger that drags to somebody above whom it was put on.
    void HandOver(int pointer, Object& follower);
    /// Lets go of an object that is switched off while it is held.
    void Leave(const Object& object);
    void Changed() { _isPlaced = _isDrawn = false; }
    void ChangeSize();

    Game& _game;
    Lettering _lettering;
    std::vector<Canvas*> _canvases;
    std::vector<Placed> _placed;
    bool _isPlaced = false;
    bool _isDrawn = false;
    /// Of the letters, when the drawing began.
    int _restarts = 0;
    std::vector<Fitting*> _fittings;
    std::vector<Fitting*> _stale;
    bool _isArranging = false;
    /// Through which the canvases in the world were placed.
    Matrix4 _view;
    UiDrawing _drawing;
    UiPen _pen{_lettering, _drawing};
    std::vector<std::pair<Rect, std::string>> _shownOnce;
    std::vector<ControlHint> _hints;
    const std::vector<std::string>* _leftOut = nullptr;
    std::vector<Press> _presses;
    Handle<Object> _selected;
};

} // namespace platform
