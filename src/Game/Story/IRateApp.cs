namespace Pawnhollow;

/// <summary>Asks adults for an app review. Implemented by the <see cref="IAppContextServiceLayer"/> of the product.</summary>
public interface IRateApp
{
    bool IsRequestRateAppEnabled { get; }

    /// <summary>Completes when the request has been answered.</summary>
    Task<bool> RequestRateApp();
}
