namespace Pawnhollow.Shelf;

/// <summary>Draws a chess piece and registers itself in <see cref="BoardChessPieceRendererSystem"/> while it is enabled.</summary>
public sealed class BoardChessPieceRenderer : BoardPieceRenderer
{
    [Inject] private readonly BoardChessPieceRendererSystem system = null!;

    protected override void OnEnabled() => system.Register(this);

    protected override void OnDisabled() => system.Unregister(this);
}
