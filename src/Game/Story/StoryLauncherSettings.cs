namespace Pawnhollow;

/// <param name="Opening">The scene that a child who has never played sees first.</param>
public sealed record StoryLauncherSettings(string? Opening = null);
