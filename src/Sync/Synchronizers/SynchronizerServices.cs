namespace Pawnhollow.Sync;

/// <summary>What every synchroniser needs of the game.</summary>
/// <param name="Game">Lets what is on its way arrive when it ends.</param>
/// <param name="Routines">Owns the requests, so that they end with the game and not with a screen.</param>
/// <param name="Clock">Counts the pauses, whatever happens to the clock of the device.</param>
/// <param name="Log">Hears of what goes wrong.</param>
/// <param name="Settings">What the product has decided; without them, all is as usual.</param>
public sealed record SynchronizerServices(Game Game, RoutineScope Routines, Clock Clock, Log Log, CloudStorageSynchronizerSettings? Settings = null);
