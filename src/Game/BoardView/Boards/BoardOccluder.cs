namespace Pawnhollow;

/// <summary>Lists the pieces on a board that tall objects must not hide. The player's piece is always one of them.</summary>
public sealed class BoardOccluder : Component
{
    private readonly List<GameObject> targets = [];

    [Inject(Optional = true)] private readonly PlayerPieceSystem? players = null;

    /// <summary>The pieces that exist now.</summary>
    public IEnumerable<GameObject> Occludees =>
        players?.Player is { } player
            ? targets.Where(target => target.IsAlive).Append(player.GameObject)
            : targets.Where(target => target.IsAlive);

    public void AddOccludee(GameObject target)
    {
        if (!targets.Contains(target)) targets.Add(target);
    }

    public void RemoveOccludee(GameObject target) => targets.Remove(target);
}
