namespace Pawnhollow.Scenes;

/// <summary>What a transition waits for before it uncovers the screen.</summary>
public enum OutroMode
{
    /// <summary>No other scene is on its way either.</summary>
    AllScenesLoaded = 0,

    /// <summary>Its own scene is there.</summary>
    SelfSceneLoaded = 1,

    /// <summary>The user has confirmed on the screen that it may go.</summary>
    UserConfirmation = 2,
}
