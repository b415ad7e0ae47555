namespace Pawnhollow.Core;

/// <summary>Hears when the app goes to sleep or wakes up, by one of its two kinds.</summary>
public interface IApplicationEventHandler;
