namespace Pawnhollow.Scenes;

/// <summary>The transition between two scenes, or none.</summary>
public sealed record SceneTransitionSetting(
    SceneTransition? Transition, string From = SceneTransitionSetting.Any, string To = SceneTransitionSetting.Any)
{
    /// <summary>Stands for every scene.</summary>
    public const string Any = "Any";

    public bool Matches(string from, string to) => (From == Any || From == from) && (To == Any || To == to);
}
