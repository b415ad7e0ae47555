namespace Pawnhollow.Core;

/// <summary>Called when the app returns after it was suspended or lost the focus, with the time that it was away.</summary>
public interface IApplicationResumeHandler : IApplicationEventHandler
{
    void OnApplicationResume(TimeSpan inactivity);
}
