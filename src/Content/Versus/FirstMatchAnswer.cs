namespace Pawnhollow.Content;

/// <summary>What a child wants to do that has touched the way to matches before it knows the story.</summary>
internal enum FirstMatchAnswer
{
    Neither,
    Story,
    Match,
}
