namespace Pawnhollow.Core;

/// <summary>
/// The base of those who hear when the app goes to sleep or wakes up: <see cref="IApplicationSleepHandler"/> and <see
/// cref="IApplicationResumeHandler"/>.
/// </summary>
public interface IApplicationEventHandler;
