namespace Pawnhollow.School;

/// <summary>What somebody has made of a child in the <see cref="ProfileEditorView"/>.</summary>
public sealed record ProfileEdit(string Name, string Avatar);
