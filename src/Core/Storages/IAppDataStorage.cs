namespace Pawnhollow.Core;

/// <summary>
/// Stores what all profiles share, such as the profile list and the login. A service that stores data of a single profile needs the storage
/// of that profile. So nothing binds <see cref="IFullDataStorage"/>, which could be either.
/// </summary>
public interface IAppDataStorage : IFullDataStorage;
