namespace Pawnhollow.School;

/// <summary>
/// Line on the first screen that tells who must log in again. Shown only if the login server has refused the last login, for example after the
/// holidays.
/// </summary>
public sealed class LoginEndedNote() : Group("Login ended")
{
    [Inject] private readonly SchoolLoginAccessController login = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The line hangs below the logo.
        if (login.EndedLogin is { } type) Add(Drawn.Paper($"Login.Ended.{type}", 24).For(one => one.At(Anchor.Top, 0, TitleScenery.HangsLow(one) ? 275 : 146),
            portrait: one => one.AtMost(664).At(Anchor.Top, 0, 308)));
    }
}
