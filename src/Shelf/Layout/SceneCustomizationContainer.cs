using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Adds the product's <see cref="SceneCustomElement"/>s to a screen.</summary>
/// <param name="containers">The parent elements, each with the anchor for which it is used.</param>
/// <example><code>
/// services.Bind(new SceneCustomElement(Anchor.TopRight, () => new SyncStatusIcon()));
/// new Canvas { corner.With(new SceneCustomizationContainer((Anchor.TopRight, corner))) }
/// </code></example>
public sealed class SceneCustomizationContainer(params (Vector2 Anchor, Element Place)[] containers) : Component
{
    public void AddCustomElement(SceneCustomElement element)
    {
        foreach (var (anchor, place) in containers)
        {
            if (anchor != element.Anchor) continue;
            var made = element.Template();
            place.Add(made);
            made.GameObject.SiblingIndex = element.SiblingIndex;
        }
    }

    protected override void OnStarted()
    {
        foreach (var element in GameObject.Scene.Services.All<SceneCustomElement>()) AddCustomElement(element);
    }
}
