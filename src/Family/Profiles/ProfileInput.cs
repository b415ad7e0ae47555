namespace Pawnhollow.Family;

/// <summary>What a parent has entered about a child.</summary>
/// <param name="Age">In years.</param>
/// <param name="Face">Name of the avatar.</param>
public sealed record ProfileInput(string Name, int Age, string Face);
