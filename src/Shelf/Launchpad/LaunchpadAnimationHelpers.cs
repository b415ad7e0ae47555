using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Lets the moments of a clip do what its tracks can't: put something before its neighbours, and turn it round.</summary>
public sealed class LaunchpadAnimationHelpers(Element assetChild, Image assetImage) : Component
{
    /// <summary>Among those beside it, from back to front.</summary>
    public void ChangeSiblingIndex(int newIndex) => assetChild.GameObject.SiblingIndex = newIndex;

    /// <summary>Below 0 it looks to the other side.</summary>
    public void SetImageScale(float xModifier) => assetImage.GameObject.Scale = new Vector2(xModifier, assetImage.GameObject.Scale.Y);
}
