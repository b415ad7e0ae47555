namespace Pawnhollow;

/// <summary>Knows which pieces on a board must always be seen, whatever stands before them. The child's own piece always is one of them.</summary>
public sealed class BoardOccluder : Component
{
    private readonly List<GameObject> targets = [];

    [Inject(Optional = true)] private readonly PlayerPieceSystem? players = null;

    /// <summary>Those who are there now.</summary>
    public IEnumerable<GameObject> Occludees =>
        players?.Player.IfAlive() is { } player
            ? targets.Where(target => target.IsAlive).Append(player.GameObject)
            : targets.Where(target => target.IsAlive);

    public void AddOccludee(GameObject target)
    {
        if (!targets.Contains(target)) targets.Add(target);
    }

    public void RemoveOccludee(GameObject target) => targets.Remove(target);
}
