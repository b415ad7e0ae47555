using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Settings of an object in the world.</summary>
public interface IThingConfig : IConfig
{
    Vector3 Position { get; set; }

    /// <summary>Name of the parent object.</summary>
    string Root { get; set; }
}
