namespace Pawnhollow.Shelf;

/// <summary>Parent of a new scene, whose services it can use. A parent in <see cref="SceneContextSettings"/> takes precedence.</summary>
public enum ContextRelationship
{
    /// <summary>Only the settings can define a parent. Without one, the new scene uses only the services of the game.</summary>
    None = 0,

    /// <summary>The new scene is a child of the scene that loads it, and can use its services.</summary>
    Child = 1,

    /// <summary>The new scene has the same parents as the scene that loads it, and can use their services.</summary>
    Sibling = 2,
}
