namespace Pawnhollow.Content;

/// <summary>Something far away to which the way leads, such as the lighthouse of the beach.</summary>
/// <param name="Name">As on the sheet "far" of the place.</param>
/// <param name="Board">With which board one has come there, counted from 1; otherwise it lies behind the last one.</param>
public sealed record Landmark(string Name, int Board = int.MaxValue);
