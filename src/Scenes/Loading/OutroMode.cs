namespace Pawnhollow.Scenes;

/// <summary>Condition for uncovering the screen after a transition.</summary>
public enum OutroMode
{
    /// <summary>No other scene is being loaded either.</summary>
    AllScenesLoaded = 0,

    /// <summary>The scene of this transition is loaded.</summary>
    SelfSceneLoaded = 1,

    /// <summary>The user has confirmed on the transition screen.</summary>
    UserConfirmation = 2,
}
