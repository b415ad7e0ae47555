namespace Pawnhollow.Sync;

/// <summary>Why a service request has failed, as far as that is known.</summary>
public enum ServiceFault
{
    /// <summary>Another or unknown reason.</summary>
    Other,

    /// <summary>There is no connection to the service.</summary>
    NoConnection,

    /// <summary>The service has not answered in time, or is overloaded. The connection may be fine.</summary>
    NoAnswer,

    /// <summary>
    /// The service has understood the request and refuses it: the user lacks the permission, or the item no longer exists.
    /// </summary>
    Refused,

    /// <summary>A newer version of the game has saved the progress in the cloud. Only an update of this one helps.</summary>
    OutdatedGame,
}
