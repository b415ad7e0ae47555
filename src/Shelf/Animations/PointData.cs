using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Where a corner of a polygon leads, and in which time.</summary>
public sealed record PointData(Vector2 Point, double Duration = 0, Ease Ease = Ease.Linear);
