#!/usr/bin/env python3
"""Writes assets/collections/people/motions.json: the clips of people, worked out from where hips, hands and feet are.

Lengths are metres and seconds, angles degrees, x right, y up, z forward, from the figure's place on the ground (or on
the seat). Steps are exact: a foot on the ground moves back as fast as the figure walks.
"""
import json
import math
import pathlib

# ---- The figure, as in assets/templates/people/Figure.json ----

HIPS = 0.91
CHEST = (0, 0.13, 0)
SHOULDER = (0.17, 0.28, 0)
UPPER_ARM, LOWER_ARM = (0, -0.27, 0), (0, -0.25, 0)
THIGH = (0.092, -0.03, 0)
UPPER_LEG, LOWER_LEG = (0, -0.4, 0), (0, -0.39, -0.01)
ANKLE = 0.09
TOE, HEEL = 0.17, -0.08
LEG = 0.789

# ---- Vectors and turns ----

def add(a, b): return tuple(x + y for x, y in zip(a, b))
def sub(a, b): return tuple(x - y for x, y in zip(a, b))
def mul(a, f): return tuple(x * f for x in a)
def dot(a, b): return sum(x * y for x, y in zip(a, b))
def length(a): return math.sqrt(dot(a, a))
def unit(a): return mul(a, 1 / (length(a) or 1))
def cross(a, b): return (a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0])
def apply(m, v): return tuple(dot(row, v) for row in m)
def turn(a, b): return tuple(tuple(sum(a[i][k] * b[k][j] for k in range(3)) for j in range(3)) for i in range(3))
def back(m): return tuple(zip(*m))
def mix(a, b, t): return tuple(x + (y - x) * t for x, y in zip(a, b))


def euler(x, y=0, z=0):
    """About z, then x, then y."""
    cx, sx, cy, sy, cz, sz = (f(math.radians(v)) for v in (x, y, z) for f in (math.cos, math.sin))
    return turn(((cy, 0, sy), (0, 1, 0), (-sy, 0, cy)),
                turn(((1, 0, 0), (0, cx, -sx), (0, sx, cx)), ((cz, -sz, 0), (sz, cz, 0), (0, 0, 1))))


def angles(m, near):
    """Those of the two ways to write a turn that lies nearer to the angles before it."""
    x = math.degrees(math.asin(max(-1, min(1, -m[1][2]))))
    if abs(x) > 89.5:
        z = near[2]
        y = math.degrees(math.atan2(m[0][1] if x > 0 else -m[0][1], m[0][0])) + (z if x > 0 else -z)
        ways = [(x, y, z)]
    else:
        y = math.degrees(math.atan2(m[0][2], m[2][2]))
        z = math.degrees(math.atan2(m[1][0], m[1][1]))
        ways = [(x, y, z), (180 - x, y + 180, z + 180)]
    ways = [tuple(v - 360 * round((v - n) / 360) for v, n in zip(way, near)) for way in ways]
    return min(ways, key=lambda way: sum(abs(v - n) for v, n in zip(way, near)))


def look(forward, up):
    z = unit(forward)
    x = unit(cross(up, z))
    return back((x, cross(z, x), z))


def limb(upper, lower, target, towards, side):
    """Turns of both bones of a limb from the joint that it hangs on to the target; the other joint points `towards`."""
    a, b = length(upper), length(lower)
    line = unit(target)
    d = max(abs(a - b) + 0.001, min(length(target), a + b - 0.0005))
    out = unit(sub(towards, mul(line, dot(towards, line))))
    hinge = mul(cross(out, line), side)
    ahead = (a * a + d * d - b * b) / (2 * d)
    joint = add(mul(line, ahead), mul(out, math.sqrt(max(a * a - ahead * ahead, 0))))
    lay = lambda way, bone: turn(look(way, hinge), back(look(bone, (1, 0, 0))))
    return lay(joint, upper), lay(sub(mul(line, d), joint), lower)


# ---- Poses ----

def pose(hips=(0, HIPS, 0), hips_turn=(0, 0, 0), chest=(0, 0, 0), head=(0, 0, 0), feet=None, hands=None, arms=None,
         elbows=((-0.6, -1, -0.4), (0.6, -1, -0.4)), knees=((-0.1, 0, 1), (0.1, 0, 1)), hands_turn=None):
    """Local turns of all bones. Feet and hands are (place, angles), left first; arms are angles instead of hands."""
    body = euler(*hips_turn)
    trunk = turn(body, euler(*chest))
    turns = {"Hips": body, "Hips/Chest": euler(*chest), "Hips/Chest/Head": euler(*head)}
    for i, (name, side) in enumerate((("Left", -1), ("Right", 1))):
        if feet:
            place, way = feet[i]
            joint = add(hips, apply(body, (side * THIGH[0], *THIGH[1:])))
            up, low = limb(UPPER_LEG, LOWER_LEG, sub(place, joint), apply(body, knees[i]), 1)
            path = f"Hips/{name}UpperLeg"
            turns[path] = turn(back(body), up)
            turns[f"{path}/{name}LowerLeg"] = turn(back(up), low)
            turns[f"{path}/{name}LowerLeg/{name}Foot"] = turn(back(low), euler(*way))
        path = f"Hips/Chest/{name}UpperArm"
        if arms:
            upper, lower = arms[i]
            turns[path] = euler(*upper)
            turns[f"{path}/{name}LowerArm"] = euler(*lower)
        else:
            joint = add(hips, add(apply(body, CHEST), apply(trunk, (side * SHOULDER[0], *SHOULDER[1:]))))
            up, low = limb(UPPER_ARM, LOWER_ARM, sub(hands[i], joint), apply(trunk, elbows[i]), -1)
            turns[path] = turn(back(trunk), up)
            turns[f"{path}/{name}LowerArm"] = turn(back(up), low)
        turns[f"{path}/{name}LowerArm/{name}Hand"] = euler(*(hands_turn[i] if hands_turn else (0, 0, 0)))
    return hips, turns


def clip(name, keys, looped=False, events=()):
    """Keys are (time, pose)."""
    number = lambda v, digits: round(v, digits) + 0.0
    tracks = [{"path": "Hips", "part": "Position",
               "keys": [{"time": number(t, 4), "value": [number(v, 4) for v in p[0]]} for t, p in keys]}]
    for path in keys[0][1][1]:
        near, track = (0, 0, 0), []
        for t, p in keys:
            near = angles(p[1][path], near)
            track.append({"time": number(t, 4), "value": [number(v, 1) for v in near]})
        if all(key["value"] == track[0]["value"] for key in track):
            track = track[:1]
        tracks.append({"path": path, "keys": track})
    result = {"type": "AnimationClip", "name": name, "length": number(keys[-1][0], 4)}
    if looped:
        result["looped"] = True
    return {**result, "tracks": tracks}


# ---- Steps ----

def steps(name, way, speed, cycle, ground, lift, lean=0, swing=25, bend=20, width=0.085, early=0.0, roll=1.0, low=0.0,
          aside=0):
    """`ground` is the part of the cycle for which a foot stands, `early` how much farther behind than ahead it does,
    `aside` the degrees by which hips and legs are turned to the right below a chest that looks ahead."""
    ahead = (math.sin(math.radians(way)), math.cos(math.radians(way)))
    count = 20

    def foot(phase, side):
        """Ankle and pitch; the foot comes down at phase 0."""
        phase %= 1
        travel = speed * cycle * ground
        if phase < ground:
            t = phase / ground
            along = travel * (0.5 - t) - early
            heel = max(0, (t - 0.55) / 0.45) ** 1.5 * 48
            toe = max(0, 1 - t / 0.2) * 16
            pitch, up = ((heel - toe) if ahead[1] >= 0 else (toe * 1.2 - heel * 0.3)) * roll * abs(ahead[1]), 0
        else:
            t = (phase - ground) / (1 - ground)
            ease = t * t * (3 - 2 * t)
            # Leaves and meets the ground as fast as the ground goes by, as far as the leg can follow.
            rush = min(speed * cycle * (1 - ground), travel * 1.2)
            along = travel * (ease - 0.5) - early - rush * t * (1 - t) * (1 - 2 * t)
            up = lift * math.sin(math.pi * t ** 0.8)
            start, end = (48, -16) if ahead[1] >= 0 else (-14, 19)
            pitch = (start + (end - start) * ease) * roll * abs(ahead[1])
        # The foot rolls over toe or heel, whichever is down.
        pivot = (0, -ANKLE, TOE if pitch > 0 else HEEL)
        ankle = sub(pivot, apply(euler(pitch), pivot))
        x, z = ahead[0] * along, ahead[1] * along
        apart = side * width
        beside = -side * 0.07 * abs(ahead[0])
        return (apart + x, ANKLE + up + ankle[1], z + ankle[2] + beside), pitch

    def highest(phase):
        """How high the hips can be with both standing feet on the ground."""
        high = HIPS - 0.004
        for side, shift in ((-1, 0), (1, 0.5)):
            if (phase + shift) % 1 < ground:
                place, _ = foot(phase + shift, side)
                flat = (place[0] - side * THIGH[0]) ** 2 + place[2] ** 2
                high = min(high, place[1] + math.sqrt(max(LEG ** 2 - flat, 0.1)) - THIGH[1] - 0.004)
        return high

    # A wave of two rises a cycle that stays below that everywhere.
    samples = [(i / 40, highest(i / 40)) for i in range(40)]
    wave = lambda phase, size, shift: size * math.cos(4 * math.pi * (phase - shift))
    best = max(((min(h - wave(p, size, shift) for p, h in samples), size, shift)
                for size in (0, 0.01, 0.02, 0.03, 0.04) for shift in [i / 40 for i in range(20)]))
    keys = []
    for i in range(count + 1):
        phase = i / count
        feet = [(apply(euler(0, aside), place), pitch) for place, pitch in (foot(phase, -1), foot(phase + 0.5, 1))]
        turned = math.cos(2 * math.pi * (phase - 0.02))
        strides = ahead[1] * turned
        arms = []
        for side, forward in ((-1, -strides), (1, strides)):
            arms.append(((-swing * forward, 0, side * 8), (-bend - 0.5 * swing * (1 + forward), 0, 0)))
        hips = (0.012 * math.sin(2 * math.pi * phase) * -1, best[0] + wave(phase, best[1], best[2]) - low, 0)
        keys.append((phase * cycle, pose(
            hips, (lean * 0.4, 6 * strides + aside, 0), (lean * 0.6, -14 * strides - aside, 0), (-lean * 0.7, 8 * strides, 0),
            [(place, (pitch, side * 5 + aside, 0)) for (place, pitch), side in zip(feet, (-1, 1))], arms=arms)))
    return clip(name, keys, looped=True)


def climb(name, down):
    """On a ladder ahead: hands and feet go down with the rungs and reach up by turns."""
    def reach(phase, low, high, near, far):
        phase %= 1
        held = phase < 0.6
        t = phase / 0.6 if held else (phase - 0.6) / 0.4
        along = 1 - t if held else t * t * (3 - 2 * t)
        return low + (high - low) * along, far - (0 if held else (far - near) * math.sin(math.pi * t))

    keys = []
    for i in range(13):
        phase = i / 12
        turn = 5 * math.cos(2 * math.pi * phase)
        hands, feet = [], []
        for side, shift in ((-1, 0), (1, 0.5)):
            up, ahead = reach(phase + shift, 1.08, 1.6, 0.22, 0.33)
            hands.append((side * 0.2, up, ahead))
            up, ahead = reach(phase + shift + 0.5, 0.12, 0.52, 0.08, 0.17)
            feet.append(((side * 0.11, up, ahead), (8, side * 8, 0)))
        keys.append((phase * 0.5, pose((0.015 * math.cos(2 * math.pi * phase), 0.85, -0.06), (6, 0, turn * 0.6),
                                       (2, -turn, 0), (-14, turn, 0), feet, hands,
                                       elbows=((-0.8, -1, -0.2), (0.8, -1, -0.2)), knees=((-0.5, 0, 1), (0.5, 0, 1)))))
    if down:
        keys = [(0.5 - t, p) for t, p in reversed(keys)]
    return clip(name, keys, looped=True)


# ---- Everything else ----

STAND = [((-0.1, ANKLE, 0.0), (0, -9, 0)), ((0.1, ANKLE, 0.02), (0, 9, 0))]
HANG = [((2, 0, -9), (-14, 0, 4)), ((2, 0, 9), (-14, 0, -4))]


def idle():
    keys = []
    for i in range(9):
        wave = math.sin(math.pi * i / 4)
        breath = (1 - math.cos(math.pi * i / 4)) / 2
        keys.append((i * 0.5, pose((0.008 * wave, HIPS - 0.006 - 0.002 * breath, 0), chest=(1.5 * breath, 2 * wave, 0),
                                   head=(-1.5 * breath, -5 * wave, 0), feet=STAND,
                                   arms=[((2 - 2 * breath, 0, -9 - breath), (-14 - 3 * breath, 0, 4)),
                                         ((2 - 2 * breath, 0, 9 + breath), (-14 - 3 * breath, 0, -4))])))
    return clip("Idle", keys, looped=True)


def crouched(breath=0.0):
    return pose((0, 0.56 + 0.006 * breath, -0.09), (12, 0, 0), (20, 0, 0), (-26, 0, 0),
                [((-0.13, ANKLE, 0.12), (0, -10, 0)), ((0.13, 0.15, -0.16), (35, 10, 0))],
                arms=[((-30, 0, -12), (-62, 0, 10)), ((-30, 0, 12), (-62, 0, -10))])


def guard(hips_turn=0.0, left=None, right=None, down=0.03, chest=None, head=None):
    """Fists up, left foot ahead."""
    return pose((0, HIPS - down - 0.02, 0.02), (4, hips_turn, 0), chest or (6, hips_turn, 0), head or (-4, -2 * hips_turn, 0),
                [((-0.12, ANKLE, 0.17), (0, -5, 0)), ((0.13, ANKLE + 0.02, -0.17), (10, 28, 0))],
                [left or (-0.14, 1.34, 0.34), right or (0.12, 1.3, 0.27)])


def lying(belly, hips=0.13, knee=0.0):
    """Flat on the ground, the hips over the figure's place, the head ahead of it when on the belly."""
    if belly:
        return pose((0, hips, 0), (90, 0, 0), (0, 0, 0), (-12, 38, 0),
                    [((-0.14, 0.1, -0.8 + knee), (80, 0, 0)), ((0.15, 0.1, -0.78 + knee), (80, 0, 0))],
                    [(-0.42, 0.06, 0.62), (0.36, 0.06, 0.12)], elbows=((-1, 0, 0.2), (1, 0, 0.2)),
                    knees=((-0.6, 0, 0.5), (0.6, 0, 0.5)))
    return pose((0, hips, 0), (-90, 0, 0), (0, 0, 0), (4, -14, 0),
                [((-0.17, 0.09, 0.78 - knee), (-65, -20, 0)), ((0.16, 0.09, 0.76 - knee), (-65, 20, 0))],
                [(-0.46, 0.07, -0.1), (0.44, 0.07, -0.2)], elbows=((-1, -0.3, -0.3), (1, -0.3, -0.3)),
                knees=((-0.4, 0, 1), (0.4, 0, 1)))


def standing(**changes):
    return pose(**{"hips": (0, HIPS - 0.006, 0), "feet": STAND, "arms": HANG, **changes})


RAISED = [((-146, 0, -26), (-66, 0, 0)), ((-146, 0, 26), (-66, 0, 0))]


def kneeling(hips, lean):
    """On both knees, hands up."""
    return pose((0, hips, -0.02), (lean * 0.5, 0, 0), (lean * 0.5, 0, 0), (lean, 0, 0),
                [((-0.11, 0.1, -0.38), (60, -4, 0)), ((0.11, 0.1, -0.38), (60, 4, 0))], arms=RAISED)


def hit(name, push, side=0.0):
    """Staggers from a blow that pushes along z."""
    feet = [((-0.12, ANKLE, 0.02 + 0.1 * max(push, 0)), (0, -9, 0)), ((0.12, ANKLE, 0.02 + 0.16 * min(push, 0)), (0, 12, 0))]
    return clip(name, [
        (0, standing()),
        (0.1, standing(hips=(0.03 * side, 0.86, 0.07 * push), hips_turn=(6 * push, 8 * side, 0),
                       chest=(20 * push, 16 * side, -6 * side), head=(18 * push, 14 * side, 0), feet=feet,
                       arms=[((22 * push, 0, -34), (-48, 0, 0)), ((12 * push, 0, 38), (-56, 0, 0))])),
        (0.26, standing(hips=(0.02 * side, 0.85, 0.09 * push), hips_turn=(5 * push, 5 * side, 0),
                        chest=(13 * push, 8 * side, 0), head=(-8 * push, 4 * side, 0), feet=feet,
                        arms=[((8, 0, -26), (-40, 0, 0)), ((6, 0, 28), (-44, 0, 0))])),
        (0.55, standing())])


def seated(hands, feet, lean=-8.0, sway=0.0):
    """On a seat: the figure's place is the middle of the cushion, the feet 0.3 below it."""
    return pose((0, 0.1, 0), (lean, 0, 0), (2, 0, sway), (-lean - 2, 0, -sway), feet, hands)


def on_a_bench(cup, back=0.0):
    """The figure's place is the ground before the bench. One hand holds a cup, the other rests."""
    return pose((0, 0.57, -0.6), (-6, 0, 0), (2, 0, 0), (4 - back, 0, 0),
                [((-0.14, ANKLE, -0.14), (0, -8, 0)), ((0.12, ANKLE, -0.12), (0, 6, 0))],
                [cup, (0.14, 0.65, -0.28)])


def swing(name, length, count, at, looped=False):
    """Standing poses at even times; `at` gives the changes for a share of the clip."""
    return clip(name, [(length * i / count, standing(**at(i / count))) for i in range(count + 1)], looped=looped)


def beat(t, beats, phase=0.0):
    return math.sin(2 * math.pi * (beats * t + phase))


def turned(foot, way):
    """Where a foot stands when the whole figure has turned about its place."""
    (x, y, z), (pitch, yaw, roll) = foot
    c, s = math.cos(math.radians(way)), math.sin(math.radians(way))
    return (x * c + z * s, y, z * c - x * s), (pitch, yaw + way, roll)


def hail(both):
    """Waves for a car, with one arm or both."""
    def at(t):
        w = beat(t, 2)
        up = ((-158, 0, 14 + 16 * w), (-24, 0, 18 * w))
        other = ((-158, 0, -14 + 16 * w), (-24, 0, 18 * w)) if both else ((4, 0, -12), (-20, 0, 4))
        return {"hips": (0.012 * w, HIPS - 0.012 - 0.01 * abs(w) * both, 0), "chest": (-3, 3 * w, 2 * w),
                "head": (-4, -3 * w, 0), "arms": [other, up]}
    return at


def dance_sway(t):
    w, up = beat(t, 4), abs(beat(t, 4))
    return {"hips": (0.07 * w, HIPS - 0.05 + 0.025 * up, 0), "hips_turn": (0, 8 * w, 5 * w), "chest": (4, -12 * w, -7 * w),
            "head": (-4, 6 * w, 4 * w), "arms": [((-60 - 50 * max(w, 0), 0, -22), (-80, 0, 0)), ((-60 - 50 * max(-w, 0), 0, 22), (-80, 0, 0))]}


def dance_pump(t):
    w = beat(t, 6)
    return {"hips": (0, HIPS - 0.07 + 0.05 * w, 0), "chest": (6 + 5 * w, 0, 0), "head": (-6 - 6 * w, 0, 0),
            "arms": [((-140 - 22 * w, 0, -20), (-60 + 34 * w, 0, 0)), ((-140 - 22 * w, 0, 20), (-60 + 34 * w, 0, 0))]}


def dance_turn(t):
    way, w = 360 * min(1, max(0, t * 1.5 - 0.25)), beat(t, 6)
    return {"hips": (0, HIPS - 0.05 + 0.025 * w, 0), "hips_turn": (0, way, 0), "chest": (2, 0, 5 * w),
            "feet": [turned(foot, way) for foot in STAND],
            "arms": [((-20 - 14 * w, 0, -78), (-40, 0, 0)), ((-20 + 14 * w, 0, 78), (-40, 0, 0))]}


def dance_twist(t):
    w = beat(t, 5)
    return {"hips": (0, HIPS - 0.12 - 0.03 * beat(t, 1), -0.03), "hips_turn": (6, 26 * w, 0), "chest": (10, -40 * w, 0),
            "head": (-14, 12 * w, 0), "feet": [((-0.12, ANKLE, 0.04), (0, -8 + 22 * w, 0)), ((0.12, ANKLE, 0.0), (0, 8 + 22 * w, 0))],
            "arms": [((-42 + 22 * w, 0, -14), (-76, 0, 0)), ((-42 - 22 * w, 0, 14), (-76, 0, 0))]}


def angry_fist(t):
    w = beat(t, 7)
    return {"hips": (0, HIPS - 0.02, 0.02), "chest": (12, -8, 0), "head": (-8, 6 + 4 * beat(t, 2), 0),
            "arms": [((20, 0, -24), (-82, 0, 30)), ((-112 + 12 * w, 0, 18), (-72 - 14 * w, 0, 0))]}


def angry_arms(t):
    throw, stamp = max(0, beat(t, 3)), max(0, beat(t, 3, 0.5))
    return {"hips": (0, HIPS - 0.02, 0), "chest": (4 + 10 * stamp, 0, 0), "head": (2, 16 * beat(t, 1.5), 0),
            "feet": [STAND[0], ((0.1, ANKLE + 0.12 * throw, 0.04), (-10 * throw, 9, 0))],
            "arms": [((-50 * throw, 0, -14 - 26 * throw), (-70 * throw - 10, 0, 0)), ((-50 * throw, 0, 14 + 26 * throw), (-70 * throw - 10, 0, 0))]}


def hurt_arm(t):
    """Holds his left arm before his chest."""
    w = beat(t, 1)
    return {"hips": (0, HIPS - 0.03 - 0.006 * w, 0), "chest": (14 + 2 * w, -6, -4), "head": (12, 8 * w, 4), "arms": None,
            "hands": [(0.06, 1.08, 0.24), (-0.12, 1.12, 0.22)]}


def hurt_belly(t):
    w = beat(t, 1)
    return {"hips": (0, HIPS - 0.08 - 0.012 * w, -0.06), "hips_turn": (10, 0, 0), "chest": (26 + 3 * w, 0, 0),
            "head": (-4 + 4 * w, 0, 5 * beat(t, 0.5)), "arms": None, "hands": [(0.02, 1.0, 0.24), (-0.02, 0.98, 0.26)]}


def hurt_head(t):
    """Sways, both hands at his head."""
    w = beat(t, 1)
    return {"hips": (0.035 * w, HIPS - 0.03, 0), "hips_turn": (0, 0, -3 * w), "chest": (8, 0, 4 * w), "head": (14, 5 * w, 4 * w),
            "arms": None, "hands": [(-0.13 + 0.05 * w, 1.56, 0.1), (0.13 + 0.05 * w, 1.56, 0.1)]}


CUP_LOW, CUP_HIGH = (-0.13, 0.74, -0.3), (-0.09, 1.08, -0.36)
WHEEL = [(-0.17, 0.42, 0.47), (0.17, 0.42, 0.47)]
PEDALS = [((-0.16, -0.2, 0.62), (-32, -4, 0)), ((0.1, -0.2, 0.62), (-32, 4, 0))]
LAP = [(-0.13, 0.17, 0.3), (0.13, 0.17, 0.3)]
FLOOR = [((-0.12, -0.28, 0.46), (0, -6, 0)), ((0.12, -0.28, 0.46), (0, 6, 0))]

CLIPS = {
    "FigureIdle": idle(),
    "FigureWalk": steps("Walk", 0, 1.4, 1.0, 0.6, 0.05, lean=3, early=0.06),
    "FigureWalkBack": steps("WalkBack", 180, 1.1, 0.95, 0.62, 0.05, lean=1, swing=14, early=-0.02),
    "FigureWalkLeft": steps("WalkLeft", -90, 1.1, 0.8, 0.6, 0.05, swing=8, width=0.12),
    "FigureWalkRight": steps("WalkRight", 90, 1.1, 0.8, 0.6, 0.05, swing=8, width=0.12),
    "FigureWalkAheadLeft": steps("WalkAheadLeft", 0, 1.4, 1.0, 0.6, 0.05, lean=3, early=0.06, aside=-45),
    "FigureWalkAheadRight": steps("WalkAheadRight", 0, 1.4, 1.0, 0.6, 0.05, lean=3, early=0.06, aside=45),
    "FigureJog": steps("Jog", 0, 2.6, 0.76, 0.42, 0.09, lean=8, swing=32, bend=50, early=0.08),
    "FigureRun": steps("Run", 0, 4.5, 0.64, 0.3, 0.16, lean=13, swing=42, bend=62, early=0.1, roll=1.2, low=0.01),
    "FigureRunAheadLeft": steps("RunAheadLeft", 0, 4.5, 0.64, 0.3, 0.16, lean=13, swing=42, bend=62, early=0.1, roll=1.2, low=0.01, aside=-45),
    "FigureRunAheadRight": steps("RunAheadRight", 0, 4.5, 0.64, 0.3, 0.16, lean=13, swing=42, bend=62, early=0.1, roll=1.2, low=0.01, aside=45),
    "FigureRunBack": steps("RunBack", 180, 2.5, 0.56, 0.4, 0.1, lean=4, swing=20, bend=55, low=0.01),
    "FigureRunBackLeft": steps("RunBackLeft", 180, 2.5, 0.56, 0.4, 0.1, lean=4, swing=20, bend=55, low=0.01, aside=45),
    "FigureRunBackRight": steps("RunBackRight", 180, 2.5, 0.56, 0.4, 0.1, lean=4, swing=20, bend=55, low=0.01, aside=-45),
    "FigureRunLeft": steps("RunLeft", -90, 2.5, 0.5, 0.4, 0.09, lean=7, swing=14, bend=50, width=0.13, low=0.01),
    "FigureRunRight": steps("RunRight", 90, 2.5, 0.5, 0.4, 0.09, lean=7, swing=14, bend=50, width=0.13, low=0.01),
    "FigureJump": clip("Jump", [
        (0, standing(hips=(0, 0.78, -0.04), hips_turn=(10, 0, 0), chest=(14, 0, 0), head=(-16, 0, 0),
                     arms=[((38, 0, -12), (-30, 0, 0)), ((38, 0, 12), (-30, 0, 0))])),
        (0.16, standing(hips=(0, 0.92, 0.02), chest=(-4, 0, 0), feet=[((-0.1, 0.13, -0.06), (46, -4, 0)), ((0.1, 0.13, -0.04), (46, 4, 0))],
                        arms=[((-66, 0, -22), (-50, 0, 0)), ((-66, 0, 22), (-50, 0, 0))])),
        (0.42, standing(hips=(0, 0.9, 0), hips_turn=(6, 0, 0), chest=(8, 0, 0), head=(-8, 0, 0),
                        feet=[((-0.11, 0.36, 0.16), (18, -4, 0)), ((0.11, 0.26, -0.14), (44, 4, 0))],
                        arms=[((-40, 0, -38), (-46, 0, 0)), ((-34, 0, 38), (-46, 0, 0))]))]),
    "FigureFall": clip("Fall", [(t, standing(
        hips=(0, 0.9, 0), hips_turn=(5 + w, 0, 0), chest=(8, 2 * w, 0), head=(6, -2 * w, 0),
        feet=[((-0.14, 0.22 + 0.04 * w, 0.12), (22, -6, 0)), ((0.14, 0.24 - 0.04 * w, -0.12), (38, 6, 0))],
        arms=[((-18 + 12 * w, 0, -74), (-30, 0, 0)), ((-18 - 12 * w, 0, 74), (-30, 0, 0))]))
        for t, w in ((0, 0), (0.15, 1), (0.3, 0), (0.45, -1), (0.6, 0))], looped=True),
    "FigureClimb": climb("Climb", False),
    "FigureClimbDown": climb("ClimbDown", True),
    "FigureLand": clip("Land", [
        (0, standing(hips=(0, 0.74, -0.05), hips_turn=(12, 0, 0), chest=(20, 0, 0), head=(-20, 0, 0),
                     arms=[((-20, 0, -34), (-40, 0, 0)), ((-20, 0, 34), (-40, 0, 0))])),
        (0.3, standing())]),
    "FigureCrouch": clip("Crouch", [(i, crouched(w)) for i, w in ((0, 0), (1, 1), (2, 0))], looped=True),
    "FigureCrouchWalk": steps("CrouchWalk", 0, 1.5, 0.9, 0.6, 0.05, lean=42, swing=10, bend=60, width=0.12, low=0.2, roll=0.6),
    "FigureCrouchWalkBack": steps("CrouchWalkBack", 180, 1.5, 0.9, 0.6, 0.05, lean=38, swing=8, bend=60, width=0.12, low=0.2, roll=0.6),
    "FigureCrouchWalkAheadLeft": steps("CrouchWalkAheadLeft", 0, 1.5, 0.9, 0.6, 0.05, lean=42, swing=10, bend=60, width=0.12, low=0.2, roll=0.6, aside=-45),
    "FigureCrouchWalkAheadRight": steps("CrouchWalkAheadRight", 0, 1.5, 0.9, 0.6, 0.05, lean=42, swing=10, bend=60, width=0.12, low=0.2, roll=0.6, aside=45),
    "FigureCrouchWalkBackLeft": steps("CrouchWalkBackLeft", 180, 1.5, 0.9, 0.6, 0.05, lean=38, swing=8, bend=60, width=0.12, low=0.2, roll=0.6, aside=45),
    "FigureCrouchWalkBackRight": steps("CrouchWalkBackRight", 180, 1.5, 0.9, 0.6, 0.05, lean=38, swing=8, bend=60, width=0.12, low=0.2, roll=0.6, aside=-45),
    "FigureCrouchWalkLeft": steps("CrouchWalkLeft", -90, 1.5, 0.7, 0.6, 0.05, lean=40, swing=6, bend=60, width=0.16, low=0.2),
    "FigureCrouchWalkRight": steps("CrouchWalkRight", 90, 1.5, 0.7, 0.6, 0.05, lean=40, swing=6, bend=60, width=0.16, low=0.2),
    "FigurePunchRight": clip("PunchRight", [
        (0, guard()), (0.1, guard(16, right=(0.2, 1.26, 0.08))),
        (0.22, guard(-22, left=(-0.16, 1.3, 0.22), right=(0.02, 1.4, 0.66), down=0.05)),
        (0.3, guard(-20, left=(-0.16, 1.3, 0.22), right=(0.03, 1.39, 0.6), down=0.05)), (0.5, guard())]),
    "FigurePunchLeft": clip("PunchLeft", [
        (0, guard()), (0.07, guard(-8, left=(-0.2, 1.3, 0.18))),
        (0.17, guard(12, left=(-0.03, 1.41, 0.68), down=0.04)),
        (0.23, guard(11, left=(-0.04, 1.4, 0.62), down=0.04)), (0.42, guard())]),
    "FigureGuard": clip("Guard", [(t, guard(w, down=0.03 + 0.008 * abs(w))) for t, w in ((0, 0), (0.35, 2), (0.7, 0), (1.05, -2), (1.4, 0))], looped=True),
    "FigureHitFront": hit("HitFront", -1, 0.4),
    "FigureHitBack": hit("HitBack", 1, -0.3),
    "FigureLieOnBack": clip("LieOnBack", [(0, lying(False))]),
    "FigureLieOnBelly": clip("LieOnBelly", [(0, lying(True))]),
    "FigureRiseFromBack": clip("RiseFromBack", [
        (0, lying(False)),
        (0.45, pose((0, 0.14, 0), (-38, 0, 0), (22, 0, 0), (16, 0, 0),
                    [((-0.17, 0.09, 0.62), (-20, -10, 0)), ((0.16, ANKLE, 0.42), (0, 10, 0))],
                    [(-0.32, 0.07, -0.3), (0.3, 0.07, -0.34)], elbows=((-0.4, 0, -1), (0.4, 0, -1)))),
        (0.95, pose((0, 0.4, 0.14), (24, 0, 0), (26, 0, 0), (-24, 0, 0),
                    [((-0.15, ANKLE, 0.3), (0, -8, 0)), ((0.14, 0.14, 0.02), (32, 8, 0))],
                    [(-0.34, 0.34, 0.36), (0.3, 0.1, 0.06)])),
        (1.5, standing(hips=(0, 0.8, 0.06), hips_turn=(10, 0, 0), chest=(14, 0, 0), head=(-14, 0, 0))),
        (1.8, standing())]),
    "FigureRiseFromBelly": clip("RiseFromBelly", [
        (0, lying(True)),
        (0.4, pose((0, 0.3, -0.04), (62, 0, 0), (-8, 0, 0), (-34, 0, 0),
                   [((-0.14, 0.12, -0.62), (62, 0, 0)), ((0.15, 0.12, -0.58), (62, 0, 0))],
                   [(-0.28, 0.07, 0.4), (0.28, 0.07, 0.4)], elbows=((-1, 0, -0.4), (1, 0, -0.4)))),
        (0.85, pose((0, 0.48, -0.04), (40, 0, 0), (22, 0, 0), (-34, 0, 0),
                    [((-0.14, ANKLE, 0.2), (0, -6, 0)), ((0.14, 0.14, -0.3), (42, 6, 0))],
                    [(-0.26, 0.3, 0.42), (0.22, 0.1, 0.4)])),
        (1.35, standing(hips=(0, 0.8, 0.02), hips_turn=(12, 0, 0), chest=(16, 0, 0), head=(-16, 0, 0))),
        (1.65, standing())]),
    "FigureDie": clip("Die", [
        (0, standing()),
        (0.25, standing(hips=(0, 0.84, 0.05), hips_turn=(-6, 0, 0), chest=(-10, 8, 0), head=(-14, 6, 0),
                        arms=[((-20, 0, -40), (-40, 0, 0)), ((-10, 0, 44), (-50, 0, 0))])),
        (0.6, pose((0, 0.52, -0.12), (-28, 0, 0), (10, 6, 0), (14, 0, 0),
                   [((-0.14, ANKLE, 0.24), (0, -8, 0)), ((0.14, ANKLE, 0.2), (0, 10, 0))],
                   [(-0.5, 0.7, 0.1), (0.5, 0.75, 0.0)])),
        (0.95, pose((0, 0.16, -0.1), (-74, 0, 0), (6, 0, 0), (10, -6, 0),
                    [((-0.16, ANKLE, 0.55), (-20, -14, 0)), ((0.15, ANKLE, 0.5), (-10, 14, 0))],
                    [(-0.5, 0.14, -0.3), (0.48, 0.12, -0.36)], elbows=((-1, -0.3, -0.3), (1, -0.3, -0.3)))),
        (1.25, lying(False)), (1.4, lying(False, 0.14)), (1.6, lying(False))]),
    "FigureSurrender": clip("Surrender", [
        (0, standing()),
        (0.5, standing(head=(8, 0, 0), arms=[((-150, 0, -24), (-62, 0, 0)), ((-150, 0, 24), (-62, 0, 0))])),
        (2.5, standing(chest=(3, 2, 0), head=(14, -6, 0), arms=[((-146, 0, -26), (-66, 0, 0)), ((-146, 0, 26), (-66, 0, 0))]))]),
    "FigureKneel": clip("Kneel", [
        (0, standing(chest=(3, 2, 0), head=(14, -6, 0), arms=RAISED)), (0.5, kneeling(0.68, 12)),
        (0.9, kneeling(0.49, 4)), (3.8, kneeling(0.485, 8))]),
    "FigureRestInBed": clip("RestInBed", [(t, pose(
        (0, 0.13, 0), (-90, 0, 0), (1.5 * w, 0, 0), (16, 12 + 10 * turned, 0),
        [((-0.12, 0.09, 0.78), (-65, -16, 0)), ((0.12, 0.09, 0.77), (-65, 16, 0))],
        [(-0.34, 0.08, -0.02), (0.36, 0.08, -0.04)], elbows=((-1, -0.3, -0.3), (1, -0.3, -0.3)),
        knees=((-0.3, 0, 1), (0.3, 0, 1)))) for t, w, turned in ((0, 0, -1), (1, 1, -1), (2, 0, 0), (3, 1, 1), (4, 0, 1))]),
    "FigureSit": clip("Sit", [(0, seated(LAP, FLOOR))]),
    "PersonDrinks": clip("Drinks", [
        (0, on_a_bench(CUP_LOW)), (3, on_a_bench(CUP_LOW, -3)), (3.7, on_a_bench(CUP_HIGH, 4)),
        (4.9, on_a_bench(CUP_HIGH, 14)), (5.7, on_a_bench(CUP_LOW)), (9, on_a_bench(CUP_LOW))], looped=True),
    "PersonHail": swing("Hail", 1.6, 16, hail(False), looped=True),
    "PersonHailBoth": swing("HailBoth", 1.4, 16, hail(True), looped=True),
    "PersonDanceSway": swing("DanceSway", 4, 32, dance_sway),
    "PersonDancePump": swing("DancePump", 4, 48, dance_pump),
    "PersonDanceTurn": swing("DanceTurn", 4, 48, dance_turn),
    "PersonDanceTwist": swing("DanceTwist", 4, 40, dance_twist),
    "PersonAngryFist": swing("AngryFist", 3, 42, angry_fist),
    "PersonAngryArms": swing("AngryArms", 3, 24, angry_arms),
    "PersonHurtArm": swing("HurtArm", 3, 12, hurt_arm, looped=True),
    "PersonHurtBelly": swing("HurtBelly", 4, 16, hurt_belly, looped=True),
    "PersonHurtHead": swing("HurtHead", 4, 16, hurt_head, looped=True),
    "FigureDrive": clip("Drive", [(0, seated(WHEEL, PEDALS))]),
    "FigureDriveLeft": clip("DriveLeft", [(0, seated([(-0.2, 0.32, 0.45), (0.1, 0.5, 0.5)], PEDALS, sway=5))]),
    "FigureDriveRight": clip("DriveRight", [(0, seated([(-0.1, 0.5, 0.5), (0.2, 0.32, 0.45)], PEDALS, sway=-5))]),
    # The left hand goes from the magazine to the belt and back.
    "FigureReload": clip("Reload", [
        (t, standing(chest=(6, 6, 0), head=(12, -4, 0), arms=None,
                     hands=[left, (0.13, 1.14, 0.24)]))
        for t, left in ((0, (0.02, 1.1, 0.28)), (0.25, (0.08, 1.1, 0.26)), (0.6, (-0.2, 0.95, 0.08)),
                        (0.8, (-0.2, 0.95, 0.08)), (1.15, (0.08, 1.04, 0.26)), (1.3, (0.08, 1.12, 0.26)),
                        (1.8, (0.04, 1.12, 0.3)), (2.4, (0.04, 1.12, 0.3)))]),
}

# For layers over the steps.
for name in ("FigurePunchRight", "FigureReload"):
    whole = CLIPS[name]
    CLIPS[name + "Arms"] = {**whole, "name": whole["name"] + "Arms",
                            "tracks": [track for track in whole["tracks"] if track["path"].startswith("Hips/Chest")]}

if __name__ == "__main__":
    lines = []
    for name, data in CLIPS.items():
        tracks = ",\n    ".join(json.dumps(track) for track in data.pop("tracks"))
        lines.append(f'  "{name}": {json.dumps(data)[:-1]}, "tracks": [\n    {tracks}]}}')
    target = pathlib.Path(__file__).parents[2] / "assets/collections/people/motions.json"
    target.write_text("{\n" + ",\n".join(lines) + "\n}\n")
