namespace Pawnhollow.Content;

/// <summary>What a child wants that touched the way to matches before it knew the story.</summary>
internal enum FirstMatchAnswer
{
    Neither,
    Story,
    Match,
}
