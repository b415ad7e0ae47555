namespace Pawnhollow.Sync;

/// <summary>How safe it is at this moment what a child has found. Of several children, the lowest counts.</summary>
public enum BackupState
{
    /// <summary>It lies on this device alone.</summary>
    OnlyHere,

    /// <summary>The cloud was not asked since the start.</summary>
    NotYet,

    OnItsWay,

    /// <summary>The cloud has all of it, or something that goes before it.</summary>
    Safe,
}
