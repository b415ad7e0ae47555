namespace Pawnhollow.Core;

/// <summary>Converts the state of one object to a record and back.</summary>
public interface ISaver
{
    /// <summary>Identifies the object in the save. Never change it after a release, or its state is lost.</summary>
    string SaveGuid { get; }

    LoadPolicy LoadPolicy { get; }

    SavePolicy SavePolicy { get; }

    string Save();

    void Load(string record);
}
