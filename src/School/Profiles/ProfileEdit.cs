namespace Pawnhollow.School;

/// <summary>What a teacher has made of a child in the <see cref="ProfileEditorView"/>.</summary>
public sealed record ProfileEdit(string Name, string Avatar);
