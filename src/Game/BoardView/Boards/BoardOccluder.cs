namespace Pawnhollow;

/// <summary>Knows which pieces on a board must always be seen, whatever stands before them. The child's own piece always is one of them.</summary>
public sealed class BoardOccluder : Component
{
    private readonly List<Thing> targets = [];

    [Inject(Optional = true)] private readonly PlayerPieceSystem? players = null;

    /// <summary>Those who are there now.</summary>
    public IEnumerable<Thing> Occludees =>
        players?.Player.IfAlive() is { } player
            ? targets.Where(target => target.IsAlive).Append(player.Thing)
            : targets.Where(target => target.IsAlive);

    public void AddOccludee(Thing target)
    {
        if (!targets.Contains(target)) targets.Add(target);
    }

    public void RemoveOccludee(Thing target) => targets.Remove(target);
}
