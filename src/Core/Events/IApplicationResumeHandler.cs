namespace Pawnhollow.Core;

/// <summary>Hears when the app comes back, and how long it was away.</summary>
public interface IApplicationResumeHandler : IApplicationEventHandler
{
    void OnApplicationResume(TimeSpan inactivity);
}
