/*
 * Requests a review ticket, then launches the review with it. A failed request leaves no ticket,
 * so the call ends there.
 */
#include "core/services/review_provider.h"

namespace game
{

Routine ReviewProvider::Show()
{
    if (!_reviewInfo && !_complete)
    {
        const Task<ReviewTicket> request = _device.RequestReview();
        co_await request;
        if (!request.failed())
            _reviewInfo = request.result();
    }
    if (!_reviewInfo || _complete)
        co_return;
    const Task<> launch = _device.LaunchReview(*_reviewInfo);
    co_await launch;
    // The ticket is dropped even when the launch fails, so the next call requests a new one.
    _reviewInfo.reset();
    _complete = !launch.failed();
}

} // namespace game
