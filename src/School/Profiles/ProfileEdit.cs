namespace Pawnhollow.School;

/// <summary>Name and avatar of a profile, as edited in the <see cref="ProfileEditorView"/>.</summary>
public sealed record ProfileEdit(string Name, string Avatar);
