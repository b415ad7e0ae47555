namespace Pawnhollow.Content;

/// <summary>A distant landmark to which the story leads, such as the lighthouse of the beach.</summary>
/// <param name="Name">Its name on the sheet "far" of the landscape.</param>
/// <param name="Board">The board on which the player has reached it, counted from 1. By default it is behind the last one.</param>
public sealed record Landmark(string Name, int Board = int.MaxValue);
