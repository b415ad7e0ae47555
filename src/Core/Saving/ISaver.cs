namespace Pawnhollow.Core;

/// <summary>Turns the state of one object into a record and back.</summary>
public interface ISaver
{
    /// <summary>Names the object in the save, for ever: a released one keeps its identifier.</summary>
    string SaveGuid { get; }

    LoadPolicy LoadPolicy { get; }

    SavePolicy SavePolicy { get; }

    string Save();

    void Load(string record);
}
