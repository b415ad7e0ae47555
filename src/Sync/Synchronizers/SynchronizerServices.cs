namespace Pawnhollow.Sync;

/// <summary>The services that every synchroniser needs.</summary>
/// <param name="Game">Gives running requests time to finish when it ends.</param>
/// <param name="Routines">Owns the requests, so that they end with the game and not with a screen.</param>
/// <param name="Clock">Measures pauses, independent of the clock of the device.</param>
/// <param name="Settings">The settings of the product; null for the defaults.</param>
public sealed record SynchronizerServices(Game Game, RoutineScope Routines, Clock Clock, Log Log, CloudStorageSynchronizerSettings? Settings = null);
