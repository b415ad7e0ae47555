namespace Pawnhollow.Framework;

/// <summary>Stands as it should from the first frame of the view on its object, without any movement.</summary>
public interface IViewInitializer
{
    void Initialize(bool visible);
}
