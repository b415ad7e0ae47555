namespace Pawnhollow;

/// <summary>Adds its element to the <see cref="HudObstacles"/>, for a control that is not a part of the HUD itself.</summary>
public sealed class HudObstacle : Component
{
    [Inject(Optional = true)] private readonly HudObstacles? obstacles = null;
    [Self] private readonly Element element = null!;

    protected override void OnCreated() => obstacles?.Elements.Add(element);

    protected override void OnDestroyed() => obstacles?.Elements.Remove(element);
}
