namespace Pawnhollow;

/// <summary>Asks grown-ups to review the game. The shell around the game knows whether and how.</summary>
public interface IRateApp
{
    bool IsRequestRateAppEnabled { get; }

    /// <summary>Ends when they have answered.</summary>
    Task<bool> RequestRateApp();
}
