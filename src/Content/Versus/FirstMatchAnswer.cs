namespace Pawnhollow.Content;

/// <summary>The answers to a <see cref="FirstMatchQuestion"/>.</summary>
internal enum FirstMatchAnswer
{
    Neither,
    Story,
    Match,
}
