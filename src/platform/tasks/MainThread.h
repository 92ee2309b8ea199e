#pragma once
#include <functional>

/// Everything in the game happens on the main thread. Services that have threads of their own hand over here
/// what they want to tell.
namespace MainThread {
/// In this frame or the next, in the order of the calls. Any thread may call it, also from such work.
void Run(std::function<void()> work);
/// Once a frame. An error of one piece of work is logged.
void Drain();
}  // namespace MainThread
