/*
 * Moves the player's piece over a small drawn board, or lets battles begin and end, and then
 * checks the sounds played, the particles shown and the volume of the music. Play builds the board
 * from a drawing, and Step taps a cell in its only row and waits for the move to finish. Game time
 * has to pass between an action and its check, because moves and fades take several frames.
 */
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Sounds and particles of objects on a board, and the music of battles.</summary>
public sealed class SoundReactionTests
{
    [Fact]
    public void Object_plays_sounds_and_particles_when_stepped_on()
    {
        using var game = Play("K..");
        var piece = new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Cell = new Cell(1, 0) };
        var sound = new BoardPieceAudioTrigger { OnEnterAudio = new AudioEvent("boing"), OnExitAudio = new AudioEvent("squeak") };
        game.Game.RunOnMainThread(() =>
        {
            game.Board.GameObject.Add(new GameObject("Bell", piece, new BoardPieceInteractor(), new AudioTrigger(), sound,
                new BoardPieceParticle { ParticleTemplate = () => new GameObject("Sparkle"), Offset = new(0, 1) })
            { Position = piece.Cell.Centre });
            game.Board.AddPiece(piece);
        });
        Step(game, 1);
        Assert.Equal(piece.Cell.Centre + new System.Numerics.Vector2(0, 1), game.Scene.Roots.First(gameObject => gameObject.Name == "Sparkle").WorldPosition);
        Step(game, 2);
        // Removing only the sound component before the second visit shows that the particles work
        // without it: two visits leave two sparkles, but each sound is still heard once.
        game.Game.RunOnMainThread(sound.Remove);
        Step(game, 1);
        Assert.Equal(["boing", "squeak"], game.Game.PlayedSoundNames.Where(name => name is "boing" or "squeak"));
        Assert.Equal(2, game.Scene.Roots.Count(gameObject => gameObject.Name == "Sparkle"));
        game.Game.ExpectNoFailures();
    }

    /// <summary>However soon the next battle starts, the music of the world returns to its original volume.</summary>
    [Fact]
    public void World_music_is_silent_in_battle_and_returns_after_it()
    {
        using var game = Play("K");
        var music = new AudioPlayer { IsMusic = true, Volume = 0.6f };
        var battle = new BattleMusic();
        var own = new AudioPlayer { Volume = 0 };
        game.Game.Add(new GameObject("Music", music));
        game.Game.RunOnMainThread(() => game.Scene.Add(new GameObject("Battle", own, battle)));
        for (var i = 0; i < 3; i++)
        {
            game.Game.RunOnMainThread(() => battle.Begin(new AudioEvent("music/battle")));
            game.Game.Wait(1);
            Assert.Equal((0, 1), (music.Volume, own.Volume));
            game.Game.RunOnMainThread(battle.End);
            // This pause is shorter than the one second allowed for a full fade, so the next
            // battle may begin while the music is still returning. A volume remembered at that
            // moment could be below 0.6, and the last check would fail.
            game.Game.Wait(0.2);
        }
        game.Game.Wait(1);
        Assert.Equal((0.6f, 0), (music.Volume, own.Volume));
    }

    private static void Step(BoardGame game, int x)
    {
        game.Tap(x, 0);
        // Reaching the cell is not enough: the next tap must also wait until it is the player's
        // turn.
        game.Game.Until(() => game.PlayerPiece.Cell.X == x && game.Board.GameObject.FindBelow<BoardRuler>()!.PlayerTurn);
    }

    private static BoardGame Play(string drawing) => new(BoardGame.Read(drawing, "World"));
}
