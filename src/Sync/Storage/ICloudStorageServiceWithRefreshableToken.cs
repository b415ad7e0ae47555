namespace Pawnhollow.Sync;

/// <summary>A storage whose access token can be refreshed when it expires.</summary>
public interface ICloudStorageServiceWithRefreshableToken : ICloudStorageService, IStorageToken;
