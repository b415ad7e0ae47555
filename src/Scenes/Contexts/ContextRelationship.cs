namespace Pawnhollow.Scenes;

/// <summary>Where the services of a new scene hang, seen from the scene that loads it.</summary>
public enum ContextRelationship
{
    /// <summary>Under the scene that its settings name, or only under the game.</summary>
    None = 0,

    /// <summary>Under the loading scene, whose services it knows.</summary>
    Child = 1,

    /// <summary>Beside the loading scene, under the same ones.</summary>
    Sibling = 2,
}
