namespace Pawnhollow.Core;

/// <summary>Where a save is kept: in the record of a profile, or in a file.</summary>
public interface ISaveSerializer
{
    void Serialize(Save save);

    /// <summary>The stored save, or an empty one when there is none yet.</summary>
    Save Deserialize();
}
