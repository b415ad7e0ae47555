namespace Pawnhollow.Framework;

/// <summary>Shows or hides its part at once, without any movement, before the first frame of the view on its object.</summary>
public interface IViewInitializer
{
    void Initialize(bool visible);
}
