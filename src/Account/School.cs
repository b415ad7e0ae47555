namespace Pawnhollow.Account;

/// <summary>The part of the game that a school adds.</summary>
public static class School
{
    public static void Install(Game game) => game.Content.Add<SceneTemplate>(nameof(Login), () => new Login());
}
