namespace Pawnhollow.Sync;

/// <summary>Profile details that are synchronised to all devices. All other metadata stays on this device.</summary>
public interface IProfileCloudMetadata : IProfileMetadata;
