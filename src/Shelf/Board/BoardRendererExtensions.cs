using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>What one can ask a drawn board of its layers, beside what the game asks.</summary>
public static class BoardRendererExtensions
{
    extension(BoardRenderer renderer)
    {
        /// <summary>Those of the boards right inside it.</summary>
        public IEnumerable<BoardRenderer> SubBoardRenderers => renderer.Board.SubBoards.Select(board => board.Renderer).OfType<BoardRenderer>();

        /// <summary>What stands on one layer, in the order in which it came.</summary>
        public IReadOnlyList<BoardObjectRenderer> GetObjectRenderers(BoardLayer layer) => renderer.GetLayerRenderer(layer.Name)?.ObjectRenderers
            ?? throw new ArgumentException($"The layer {layer.Name} does not exist in board {renderer.GameObject.Name}");

        public bool ContainsObjectRenderer(BoardObjectRenderer one, BoardLayer layer) => renderer.GetObjectRenderers(layer).Contains(one);

        /// <summary>What stands on one layer at a point of the world, or else on the uppermost layer of a board inside.</summary>
        public BoardObjectRenderer? GetObjectRenderer(Vector2 point, BoardLayer layer, bool includeSubBoards = false)
        {
            var own = renderer.GetLayerRenderer(layer.Name) ?? throw new ArgumentException($"layer {layer.Name} not found");
            if (own.GetObjectRenderer(point) is { } found || !includeSubBoards) return own.GetObjectRenderer(point);
            return renderer.SubBoardRenderers.Select(inner => inner.GetObjectRenderer(point, includeSubBoards: true)).FirstOrDefault(one => one is not null);
        }

        /// <summary>The squares that have a ground, column by column.</summary>
        /// <param name="includeSubBoards">Also those of the boards inside, one board after the other.</param>
        /// <param name="within">Only those whose middle lies there.</param>
        public IEnumerable<Cell> GroundCells(bool includeSubBoards = false, Area? within = null)
        {
            var own = renderer.GetLayerRenderer(BoardLayer.Ground.Name)?.Tiles.Keys.OrderBy(cell => cell.X).ThenBy(cell => cell.Y)
                .Where(cell => within?.Contains(cell.Centre) != false) ?? [];
            return includeSubBoards ? own.Concat(renderer.SubBoardRenderers.SelectMany(inner => inner.GroundCells(true, within))) : own;
        }
    }
}
