namespace Pawnhollow.Scenes;

/// <param name="Scene">The name of the scene.</param>
/// <param name="Contract">Under which it offers its services.</param>
/// <param name="ParentContract">That of the scene whose services it needs.</param>
public sealed record SceneContract(string Scene, string? Contract = null, string? ParentContract = null);
