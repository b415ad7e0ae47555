namespace Pawnhollow.Core;

/// <summary>Hears when the app is put away.</summary>
public interface IApplicationSleepHandler : IApplicationEventHandler
{
    void OnApplicationSleep();
}
