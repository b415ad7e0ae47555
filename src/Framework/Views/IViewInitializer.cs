namespace Pawnhollow.Framework;

/// <summary>
/// Applies the state of the view on the same object without an animation: before its first frame, and when it is deactivated during an
/// animation.
/// </summary>
public interface IViewInitializer
{
    void Initialize(bool visible);
}
