namespace Pawnhollow.Shelf;

/// <summary>Registry of the enabled chess piece renderers, in the order in which they were enabled.</summary>
public sealed class BoardChessPieceRendererSystem
{
    private readonly List<BoardChessPieceRenderer> renderers = [];

    public IReadOnlyList<BoardChessPieceRenderer> Renderers => renderers;

    internal void Register(BoardChessPieceRenderer renderer) => renderers.Add(renderer);

    internal void Unregister(BoardChessPieceRenderer renderer) => renderers.Remove(renderer);
}
