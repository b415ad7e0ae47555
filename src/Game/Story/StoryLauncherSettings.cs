namespace Pawnhollow;

/// <param name="Opening">The scene that a new profile sees first.</param>
public sealed record StoryLauncherSettings(string? Opening = null);
