using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Optional replacement for the way in which the main menu starts a profile. Without a binding, the game opens the story or a match.
/// </summary>
public interface IProfileLauncher
{
    /// <summary>Completes when the play session has started.</summary>
    Task LaunchProfile(IProfile profile);
}
