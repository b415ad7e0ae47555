namespace Pawnhollow.Scenes;

/// <summary>Makes a cover with all that belongs to it, fresh for each transition. Content has them by name.</summary>
/// <example><code>
/// content.Add&lt;TransitionerTemplate>("fade", () => new Canvas("Fade", 1000) { new Shield(), new Image("paper") }.Thing.With(new FadeTransitioner()));
/// </code></example>
public delegate MonoTransitioner TransitionerTemplate();
