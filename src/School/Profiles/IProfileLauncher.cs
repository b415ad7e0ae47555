using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Optional replacement for the way in which the main menu starts a profile. Without a binding, the game opens the story or a match.
/// </summary>
public interface IProfileLauncher
{
    /// <summary>Starts a play session with a profile. Completes when it has started.</summary>
    Task LaunchProfile(IProfile profile);
}
