/*
 * Lays a smooth curve through points and samples it at even distances, so that a place can be
 * found by metres. `Measure` gets cubics from `SegmentsThrough`, adds up their lengths in pieces
 * and stores a frame per step. It runs on first use, through `Samples`, and the result stays until
 * the samples are emptied. `At` blends two neighbouring samples, and `Nearest` and `Frames` build
 * on it.
 */
#include "platform/motion/Spline.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/vec4.hpp>

#include "platform/log/Log.h"

namespace {
constexpr double largestStep = 0.5, smallestStep = 0.05;  // metres between samples

/// Metres that a point may lie from the origin.
constexpr float farthest = 10000;

/// A cubic from one point to the next. The fourth component is the roll.
struct Segment {
    // The slopes are per `t`, which runs from 0 to 1 over the segment, not per metre.
    glm::dvec4 from, to, fromSlope, toSlope;

    glm::dvec4 At(double t) const {
        const double left = 1 - t;
        return from * (left * left * (1 + 2 * t)) + fromSlope * (t * left * left) +
               to * (t * t * (1 + 2 * left)) - toSlope * (t * t * left);
    }
    // The derivative of `At`, without the roll, so its length is metres per `t`.
    glm::dvec3 Slope(double t) const {
        const double left = 1 - t;
        return glm::dvec3((to - from) * (6 * t * left) + fromSlope * (left * (1 - 3 * t)) +
                          toSlope * (t * (3 * t - 2)));
    }
    /// Metres between two places on it, by Gauss's five points.
    double Length(double begin, double end) const {
        // The places lie symmetrically around the middle, so one half of them is enough here. The
        // speed is no polynomial, so the result is close only over short stretches.
        constexpr double at[] = {0, 0.5384693101056831, 0.9061798459386640};
        constexpr double weight[] = {0.5688888888888889, 0.4786286704993665, 0.2369268850561891};
        const double middle = (begin + end) / 2, half = (end - begin) / 2;
        double sum = weight[0] * glm::length(Slope(middle));
        for (int i : {1, 2}) {
            sum += weight[i] *
                   (glm::length(Slope(middle + half * at[i])) + glm::length(Slope(middle - half * at[i])));
        }
        return sum * half;
    }
    /// The place that lies so many metres behind another.
    double After(double begin, double metres) const {
        double t = begin;
        for (int i = 0; i < 4; i++) {
            // Newton's method: the metres still lacking, divided by the speed there. The lower
            // bound avoids a division by 0 where the curve stands still.
            t += (metres - Length(begin, t)) / std::max(glm::length(Slope(t)), 1e-9);
            t = std::clamp(t, begin, 1.0);
        }
        return t;
    }
};

/// Through the points, and evenly bent also there: who drives on it would turn with a jerk else.
std::vector<Segment> SegmentsThrough(const std::vector<Spline::Point>& given, bool closed) {
    std::vector<glm::dvec4> points;
    const auto isNear = [](const glm::dvec4& a, const glm::dvec4& b) {
        return glm::distance(glm::dvec3(a), glm::dvec3(b)) < 1e-4;
    };
    for (const Spline::Point& point : given) {
        // Written as a negation so that not-a-number is turned away too.
        if (const float away = glm::length(point.position); !(away <= farthest)) {
            Log::Error("A spline goes on without its point that lies {:.0f} metres away", away);
            continue;
        }
        const glm::dvec4 next(glm::dvec3(point.position), point.roll);
        // Two points in one place would make a time of 0, by which the speeds are divided. Roll
        // doesn't count, so the second point's roll is dropped.
        if (points.empty() || !isNear(points.back(), next)) points.push_back(next);
    }
    // The last segment leads back to the first point by itself, so a repeated one would have no
    // length.
    if (closed && points.size() > 1 && isNear(points.front(), points.back())) points.pop_back();
    if (points.size() < 2) return {};

    const size_t count = points.size(), segmentCount = closed ? count : count - 1;
    const auto time = [&](size_t i) {  // from point i to the next
        // The root of the distance, so 1 and 9 metres take 1 and 3. This restrains the swing where
        // a short gap meets a long one.
        return std::sqrt(glm::distance(glm::dvec3(points[i % count]), glm::dvec3(points[(i + 1) % count])));
    };
    // Each round comes four times as near to speeds with the same bend before a point and behind it.
    std::vector<glm::dvec4> speeds(count);
    for (int round = 0; round < 20; round++) {
        for (size_t i = 0; i < count; i++) {
            // Adds `count` first, as the index is unsigned and would wrap below 0.
            const size_t last = (i + count - 1) % count, next = (i + 1) % count;
            const double before = time(last), after = time(i);
            const glm::dvec4 to = (points[i] - points[last]) / before;
            const glm::dvec4 from = (points[next] - points[i]) / after;
            // An open end has a neighbour on one side only and takes the straight way to it.
            if (!closed && i == 0) {
                speeds[i] = from;
            } else if (!closed && next == 0) {
                speeds[i] = to;
            } else {
                // Solves for equal second derivatives on both sides, using the neighbours' newest
                // speeds. With equal times, ways of 1 and 3 and neighbours at 1 and 3, it gives (2
                // + 6) / 4 = 2.
                speeds[i] = (after * (3.0 * to - speeds[last]) + before * (3.0 * from - speeds[next])) /
                            (2 * (before + after));
            }
        }
    }
    std::vector<Segment> segments;
    for (size_t i = 0; i < segmentCount; i++) {
        const size_t next = (i + 1) % count;
        // Speeds are per unit of time; the segment's time makes them slopes per `t`.
        segments.push_back({points[i], points[next], speeds[i] * time(i), speeds[next] * time(i)});
    }
    return segments;
}
}  // namespace

void Spline::Measure() const {
    const std::vector<Segment> segments = SegmentsThrough(points, closed);
    if (segments.empty()) {
        // A step of 0 marks a spline without length. The single sample keeps `Samples` from
        // measuring again and gives `At` something to return.
        step = 0;
        samples.assign(1, {points.empty() ? glm::vec3(0) : points[0].position});
        return;
    }
    constexpr int pieces = 16;  // of a segment, short enough to be measured well
    std::vector<double> ends;   // metres from the start to the end of each piece
    // Starts at 4 metres, an eighth of which is the largest step.
    double length = 0, shortest = largestStep * 8;
    for (const Segment& segment : segments) {
        const double start = length;
        for (int i = 0; i < pieces; i++) {
            length += segment.Length(static_cast<double>(i) / pieces, static_cast<double>(i + 1) / pieces);
            ends.push_back(length);
        }
        shortest = std::min(shortest, length - start);
    }
    // Eight steps for the shortest segment, within the limits. If that is 2 metres, steps aim at
    // 0.25; 10.1 metres then take 41 steps of about 0.246.
    const double count = std::ceil(length / std::clamp(shortest / 8, smallestStep, largestStep));
    step = length / count;

    // Only moves forward, since the distances grow.
    size_t piece = 0;
    glm::vec3 lastUp(0, 1, 0);
    // Includes `count`, so there is one sample more than steps, and the last lies exactly at the
    // end.
    for (double i = 0; i <= count; i++) {
        const double distance = i == count ? length : i * step;
        while (ends[piece] < distance && piece + 1 < ends.size()) piece++;
        const Segment& segment = segments[piece / pieces];
        // Starts from the beginning of the piece, with the metres that remain after the pieces
        // before it.
        const double t = segment.After(static_cast<double>(piece % pieces) / pieces,
                                       distance - (piece ? ends[piece - 1] : 0));
        const glm::dvec4 place = segment.At(t);
        const glm::vec3 forward(glm::normalize(segment.Slope(t)));
        // Upward without its share along `forward`, which leaves it square to the way.
        glm::vec3 up = glm::vec3(0, 1, 0) - forward * forward.y;
        if (glm::length(up) < 1e-3f)
            up = lastUp - forward * glm::dot(lastUp, forward);  // straight up or down
        // Remembered before the roll is applied, so that roll doesn't pile up from sample to
        // sample.
        up = lastUp = glm::normalize(up);
        const float roll = glm::radians(static_cast<float>(place.w));
        // Heading along z, a roll of 90 degrees turns up towards positive x.
        samples.push_back(
            {glm::vec3(place), forward, std::cos(roll) * up + std::sin(roll) * glm::cross(up, forward)});
    }
    // Rounding would otherwise leave a small seam where a lap begins again.
    if (closed) samples.back() = samples.front();
}

const std::vector<SplineFrame>& Spline::Samples() const {
    if (samples.empty()) Measure();
    return samples;
}

double Spline::Length() const { return static_cast<double>(Samples().size() - 1) * step; }

double Spline::Wrap(double distance) const {
    const double length = Length();
    if (!closed || length == 0) return std::clamp(distance, 0.0, length);
    // `fmod` keeps the sign: -1 on a lap of 10 metres gives -1, then 9.
    const double rest = std::fmod(distance, length);
    return rest < 0 ? rest + length : rest;
}

SplineFrame Spline::At(double distance) const {
    // Also measures the spline if needed, so it must come before `step` and `samples` are read.
    const double place = Wrap(distance);
    if (step == 0) return samples[0];
    // The very end falls on the last sample, which has no next one; it becomes the last interval
    // with `t` at 1.
    const size_t index = std::min(static_cast<size_t>(place / step), samples.size() - 2);
    const SplineFrame &a = samples[index], &b = samples[index + 1];
    const auto t = static_cast<float>(place / step - static_cast<double>(index)), left = 1 - t;
    // The forwards have length 1 per metre, so the step scales them to slopes per `t`.
    const auto size = static_cast<float>(step);
    const glm::vec3 way = b.position - a.position;

    SplineFrame frame;
    frame.position =
        a.position + way * (t * t * (1 + 2 * left)) + (a.forward * left - b.forward * t) * (size * t * left);
    // Not the slope between the two: their places are rounded, and far things would tremble with it.
    frame.forward = glm::normalize(a.forward * left + b.forward * t);
    const glm::vec3 up = a.up * left + b.up * t;
    // The blend of two ups is no longer quite square to the new forward, so that share is taken
    // out.
    frame.up = glm::normalize(up - frame.forward * glm::dot(up, frame.forward));
    return frame;
}

double Spline::Nearest(glm::vec3 point) const {
    size_t nearest = 0;
    float least = std::numeric_limits<float>::infinity();
    // Looks at every sample first, as a spline may come near the point in several places. The call
    // also makes sure that there are samples.
    for (size_t i = 0; i < Samples().size(); i++) {
        const glm::vec3 way = samples[i].position - point;
        const float square = glm::dot(way, way);
        if (square < least) {
            least = square;
            nearest = i;
        }
    }
    // Between its neighbours, where the way to the point stands square on the spline.
    double begin = (static_cast<double>(nearest) - 1) * step, end = begin + 2 * step;
    // Twenty halvings bring two steps, at most a metre, down to about a millionth of one.
    for (int i = 0; i < 20; i++) {
        const double middle = (begin + end) / 2;
        const SplineFrame frame = At(middle);
        (glm::dot(point - frame.position, frame.forward) > 0 ? begin : end) = middle;
    }
    return Wrap((begin + end) / 2);
}

std::vector<SplineFrame> Spline::Frames(double spacing) const {
    const double length = Length();
    // Rounds the number of gaps up, so they are at most `spacing`: 10 metres at 3 give 4 gaps of
    // 2.5. The small deduction keeps a rounding error from adding a gap, and the minimum of 1
    // gives two frames even without length.
    const auto count =
        static_cast<size_t>(std::max(std::ceil(length / std::max(smallestStep, spacing) - 1e-6), 1.0));
    std::vector<SplineFrame> frames;
    frames.reserve(count + 1);
    for (size_t i = 0; i <= count; i++) {
        frames.push_back(At(length * static_cast<double>(i) / static_cast<double>(count)));
    }
    return frames;
}
