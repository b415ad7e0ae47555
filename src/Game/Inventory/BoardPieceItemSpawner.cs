namespace Pawnhollow;

/// <summary>Gives items when its piece is taken.</summary>
public class BoardPieceItemSpawner : BoardPieceInteractor
{
    public Item? SpawnItem { get; set; }

    /// <summary>How many it has given.</summary>
    public int ItemSpawnCount { get; set; }
}
