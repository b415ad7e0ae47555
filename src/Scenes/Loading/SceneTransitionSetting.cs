namespace Pawnhollow.Scenes;

/// <summary>Assigns a transition to a pair of scenes; null for no transition.</summary>
public sealed record SceneTransitionSetting(
    SceneTransition? Transition, string From = SceneTransitionSetting.Any, string To = SceneTransitionSetting.Any)
{
    /// <summary>Matches every scene.</summary>
    public const string Any = "Any";

    public bool Matches(string from, string to) => (From == Any || From == from) && (To == Any || To == to);
}
