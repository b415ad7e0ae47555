namespace Pawnhollow.Scenes;

/// <param name="Scene">The name of the scene.</param>
/// <param name="Contract">The contract name of the scene's services.</param>
/// <param name="ParentContract">The contract name of the parent scene, whose services this scene uses.</param>
public sealed record SceneContract(string Scene, string? Contract = null, string? ParentContract = null);
