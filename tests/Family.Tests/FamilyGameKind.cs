namespace Pawnhollow.Tests;

/// <summary>
/// One of the publisher's games. They share accounts and children, but each stores the children's progress in its own folder.
/// </summary>
internal sealed record FamilyGameKind(string Name);
