namespace Pawnhollow.Core;

/// <summary>Stores a save: in the progress of a profile, or in a file.</summary>
public interface ISaveSerializer
{
    void Serialize(Save save);

    /// <summary>Returns the stored save, or an empty one if there is none yet.</summary>
    Save Deserialize();
}
