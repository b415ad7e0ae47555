namespace Pawnhollow.Core;

/// <summary>Base of <see cref="IApplicationSleepHandler"/> and <see cref="IApplicationResumeHandler"/>.</summary>
public interface IApplicationEventHandler;
