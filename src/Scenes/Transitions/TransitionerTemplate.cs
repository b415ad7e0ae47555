namespace Pawnhollow.Scenes;

/// <summary>Makes a cover with all that belongs to it, fresh for each transition. Content has them by name.</summary>
/// <example><code>
/// content.Add&lt;TransitionerTemplate>("fade", () =>
/// {
///     var transitioner = new ViewTransitioner();
///     _ = new Canvas("Fade", 1000) { new InputBlocker(), new DimLayer().With(new View(), new GroupViewAnimator()) }.With(transitioner);
///     return transitioner;
/// });
/// </code></example>
public delegate MonoTransitioner TransitionerTemplate();
