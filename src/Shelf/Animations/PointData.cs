using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Target position of a polygon corner, with its duration.</summary>
public sealed record PointData(Vector2 Point, double Duration = 0, Ease Ease = Ease.Linear);
