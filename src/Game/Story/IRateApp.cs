namespace Pawnhollow;

/// <summary>Asks adults for an app review. Implemented by the <see cref="IAppContextServiceLayer"/> of the product.</summary>
public interface IRateApp
{
    bool IsRequestRateAppEnabled { get; }

    /// <summary>Asks for the review and returns whether the adult agreed.</summary>
    Task<bool> RequestRateApp();
}
