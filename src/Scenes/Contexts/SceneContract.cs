namespace Pawnhollow.Scenes;

/// <summary>The services that a scene provides and uses, each by a contract name that several scenes can share.</summary>
/// <param name="Scene">The name of the scene.</param>
/// <param name="Contract">The name under which the scene provides its services, if other scenes use them.</param>
/// <param name="ParentContract">The name of the services that the scene uses. The scene that provides them is its parent.</param>
public sealed record SceneContract(string Scene, string? Contract = null, string? ParentContract = null);
