namespace Pawnhollow.Shelf;

/// <summary>Knows all chess pieces that are drawn just now, in the order in which they came.</summary>
public sealed class BoardChessPieceRendererSystem
{
    private readonly List<BoardChessPieceRenderer> renderers = [];

    public IReadOnlyList<BoardChessPieceRenderer> Renderers => renderers;

    internal void Register(BoardChessPieceRenderer renderer) => renderers.Add(renderer);

    internal void Unregister(BoardChessPieceRenderer renderer) => renderers.Remove(renderer);
}
