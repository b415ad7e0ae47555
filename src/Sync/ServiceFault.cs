namespace Pawnhollow.Sync;

/// <summary>Why a service has not done what it was asked for, as far as that is known.</summary>
public enum ServiceFault
{
    /// <summary>Something else, or nobody knows.</summary>
    Other,

    /// <summary>There is no line to it.</summary>
    NoConnection,

    /// <summary>It keeps silent for too long, or has no time just now. The line may be as good as ever.</summary>
    NoAnswer,

    /// <summary>It has understood, and says no: whoever asks may not do that, or what it is about is gone.</summary>
    Refused,
}
