using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Queries for the layers of a rendered board that the game itself doesn't need.</summary>
public static class BoardRendererExtensions
{
    extension(BoardRenderer renderer)
    {
        /// <summary>Renderers of the boards directly inside this one.</summary>
        public IEnumerable<BoardRenderer> SubBoardRenderers => renderer.Board.SubBoards.Select(board => board.Renderer).OfType<BoardRenderer>();

        /// <summary>The objects on a layer, in the order in which they were added.</summary>
        public IReadOnlyList<BoardObjectRenderer> GetObjectRenderers(BoardLayer layer) => renderer.GetLayerRenderer(layer.Name)?.ObjectRenderers
            ?? throw new ArgumentException($"The layer {layer.Name} does not exist in board {renderer.GameObject.Name}");

        public bool ContainsObjectRenderer(BoardObjectRenderer one, BoardLayer layer) => renderer.GetObjectRenderers(layer).Contains(one);

        /// <summary>The object on a layer at a world position, or else the topmost object there on an inner board.</summary>
        public BoardObjectRenderer? GetObjectRenderer(Vector2 point, BoardLayer layer, bool includeSubBoards = false)
        {
            var own = renderer.GetLayerRenderer(layer.Name) ?? throw new ArgumentException($"layer {layer.Name} not found");
            if (own.GetObjectRenderer(point) is { } found || !includeSubBoards) return own.GetObjectRenderer(point);
            return renderer.SubBoardRenderers.Select(inner => inner.GetObjectRenderer(point, includeSubBoards: true)).FirstOrDefault(one => one is not null);
        }

        /// <summary>The cells that have a ground tile, column by column.</summary>
        /// <param name="includeSubBoards">Also returns the cells of the inner boards, one board after the other.</param>
        /// <param name="within">Only cells whose centre lies in this area.</param>
        public IEnumerable<Cell> GroundCells(bool includeSubBoards = false, Area? within = null)
        {
            var own = renderer.GetLayerRenderer(BoardLayer.Ground.Name)?.Tiles.Keys.OrderBy(cell => cell.X).ThenBy(cell => cell.Y)
                .Where(cell => within?.Contains(cell.Centre) != false) ?? [];
            return includeSubBoards ? own.Concat(renderer.SubBoardRenderers.SelectMany(inner => inner.GroundCells(true, within))) : own;
        }
    }
}
