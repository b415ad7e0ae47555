namespace Pawnhollow.Shelf;

/// <summary>Draws a chess piece, and lets others find it as long as it does.</summary>
public sealed class BoardChessPieceRenderer : BoardPieceRenderer
{
    [Inject] private readonly BoardChessPieceRendererSystem system = null!;

    protected override void OnEnabled() => system.Register(this);

    protected override void OnDisabled() => system.Unregister(this);
}
