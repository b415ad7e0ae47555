using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Lets a child play in another way than here. Whoever runs the game may bind one; without it the child comes to its own story or match.</summary>
public interface IProfileLauncher
{
    /// <summary>Ends when the child plays.</summary>
    Task LaunchProfile(IProfile profile);
}
