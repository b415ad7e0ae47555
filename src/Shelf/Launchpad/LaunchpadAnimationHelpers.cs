using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Handlers for clip events that change what animation tracks can't: drawing order and mirroring.</summary>
public sealed class LaunchpadAnimationHelpers(Element assetChild, Image assetImage) : Component
{
    /// <summary>Sets the drawing order among the siblings, from back to front.</summary>
    public void ChangeSiblingIndex(int newIndex) => assetChild.GameObject.SiblingIndex = newIndex;

    /// <summary>Sets the horizontal scale; a negative value mirrors the image.</summary>
    public void SetImageScale(float xModifier) => assetImage.GameObject.Scale = new Vector2(xModifier, assetImage.GameObject.Scale.Y);
}
