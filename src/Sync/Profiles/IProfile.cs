namespace Pawnhollow.Sync;

/// <summary>A child who plays on this device. Two profiles are equal if their ids are.</summary>
public interface IProfile : IEquatable<IProfile>, IHasId
{
    /// <summary>Empty until the child has a name.</summary>
    string Nickname { get; set; }

    /// <summary>Other details, such as the avatar or the class. Call <see cref="InternalUpdate"/> after a change.</summary>
    IList<IProfileMetadata> Metadata { get; }

    /// <summary>Raised by <see cref="InternalUpdate"/>, when the name or the metadata have to be synchronised.</summary>
    event Action<IProfile>? InternalUpdated;

    /// <summary>Notifies listeners that the name or the metadata have changed, so that they can synchronise them.</summary>
    void InternalUpdate();
}
