namespace Pawnhollow.Family;

/// <summary>What a parent has told of a child.</summary>
/// <param name="Name">What it is called.</param>
/// <param name="Age">In years.</param>
/// <param name="Face">The name of its face.</param>
public sealed record ProfileInput(string Name, int Age, string Face);
