namespace Pawnhollow.Core;

/// <summary>Called when the app is suspended or loses the focus.</summary>
public interface IApplicationSleepHandler : IApplicationEventHandler
{
    void OnApplicationSleep();
}
