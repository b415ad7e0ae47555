namespace Pawnhollow.Scenes;

/// <summary>Condition for uncovering the screen after a transition.</summary>
public enum OutroMode
{
    /// <summary>Uncovers the screen when no scene is being loaded any more.</summary>
    AllScenesLoaded = 0,

    /// <summary>Uncovers the screen as soon as the requested scene is loaded, even if others are still loading.</summary>
    SelfSceneLoaded = 1,

    /// <summary>Uncovers the screen when the user confirms it on the transition screen.</summary>
    UserConfirmation = 2,
}
