namespace Pawnhollow.Sync;

/// <summary>Something that is known about a child on all its devices. Whatever else is known of it stays on this one.</summary>
public interface IProfileCloudMetadata : IProfileMetadata;
