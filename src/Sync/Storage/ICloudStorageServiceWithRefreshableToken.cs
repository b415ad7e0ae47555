namespace Pawnhollow.Sync;

/// <summary>A storage that can be opened again when its token has run out.</summary>
public interface ICloudStorageServiceWithRefreshableToken : ICloudStorageService, IStorageToken;
