namespace Pawnhollow;

/// <summary>What lies beside a child's file and says how it stands to the one in the cloud.</summary>
public sealed class CloudNote
{
    /// <summary>The version in the cloud that this device last read or wrote.</summary>
    [Stored("identifier")] public string Identifier { get; set; } = "";

    /// <summary>For how long the child had played when a snapshot was last put aside, in seconds. Null when nothing lies there.</summary>
    [Stored("keptAt")] public float? KeptAt { get; set; }
}
