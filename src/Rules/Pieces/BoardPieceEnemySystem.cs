namespace Pawnhollow.Rules;

/// <summary>Knows the roaming enemies of this scene.</summary>
public sealed class BoardPieceEnemySystem
{
    private readonly List<BoardPieceEnemy> enemies = [];

    public IReadOnlyList<BoardPieceEnemy> Enemies => enemies;

    public void Register(BoardPieceEnemy enemy)
    {
        if (!enemies.Contains(enemy)) enemies.Add(enemy);
    }

    public void Unregister(BoardPieceEnemy enemy) => enemies.Remove(enemy);

    /// <summary>After a turn: where they stand now, or are on their way, is where they come back.</summary>
    public void RefreshEnemiesPositions()
    {
        foreach (var enemy in enemies) enemy.ValidatedPosition = enemy.BoardPiece.Cell.Centre;
    }
}
