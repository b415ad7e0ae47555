namespace Pawnhollow.Tests;

/// <summary>One of the maker's games. All of them share accounts and children, but each keeps what the children have found in a folder of its own.</summary>
internal sealed record FamilyGameKind(string Name);
