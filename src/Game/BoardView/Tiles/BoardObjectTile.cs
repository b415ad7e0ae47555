namespace Pawnhollow;

/// <summary>A tile that places an object with a picture, such as a marker. It is named after the picture.</summary>
public record BoardObjectTile(string Name) : BoardTile(Name)
{
    /// <summary>Drawn as one sees it from the front of the board: it is never turned, wherever it points.</summary>
    public bool IsUpright { get; init; }

    /// <summary>Larger ones lie in front of others on the same layer.</summary>
    public int SortingOrderOffset { get; init; }
}
