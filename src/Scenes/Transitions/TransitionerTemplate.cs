namespace Pawnhollow.Scenes;

/// <summary>Creates a new cover for a transition. The content registers templates by name.</summary>
/// <example><code>
/// content.Add&lt;TransitionerTemplate>("fade", () =>
/// {
///     var transitioner = new ViewTransitioner();
///     _ = new Canvas("Fade", 1000) { new InputBlocker(), new DimLayer().With(new View(), new GroupViewAnimator()) }.With(transitioner);
///     return transitioner;
/// });
/// </code></example>
public delegate MonoTransitioner TransitionerTemplate();
