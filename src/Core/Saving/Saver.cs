namespace Pawnhollow.Core;

/// <summary>Saves the [Stored] members of its object: <c>new GameObject("Jail", new BoardJail(), new Saver("beach/12"))</c>.</summary>
public sealed class Saver : SaverBase<SaveData>
{
    public Saver(string guid) => SaveGuid = guid;
}
