using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>What can be set of an object in the world.</summary>
public interface IThingConfig : IConfig
{
    Vector3 Position { get; set; }

    /// <summary>The name of the object below which it hangs.</summary>
    string Root { get; set; }
}
