namespace Pawnhollow.Content;

/// <summary>The last chapter: eight boards round a fortress, and three fights inside it.</summary>
public sealed class CastleChapter : Chapter
{
    public CastleChapter() : base("boards/castle.tmx", "castle") => Horizon = [new("fortress")];
}
