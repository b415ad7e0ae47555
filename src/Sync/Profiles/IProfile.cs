namespace Pawnhollow.Sync;

/// <summary>A child as everybody sees it. Two are the same when their ids are.</summary>
public interface IProfile : IEquatable<IProfile>, IHasId
{
    /// <summary>What the child is called; empty until it is given a name.</summary>
    string Nickname { get; set; }

    /// <summary>What else is known about the child, such as its face or its class. It is changed in place.</summary>
    IList<IProfileMetadata> Metadata { get; }

    /// <summary>Something about the child itself has changed.</summary>
    event Action<IProfile>? InternalUpdated;

    /// <summary>Called after the metadata were changed, so that those who keep them elsewhere hear of it.</summary>
    void InternalUpdate();
}
