namespace Pawnhollow.Sound;

/// <summary>A sound of the game, and how to create it.</summary>
/// <param name="Folder">Folder of the file in the assets.</param>
/// <param name="Name">File name without its extension.</param>
/// <param name="Quality">Vorbis quality, from -1 to 10: the lowest one without an audible loss.</param>
/// <param name="Loudness">In LUFS: of the whole sound if it loops, else of its loudest 0.4 seconds.</param>
/// <param name="Loops">Whether the sound loops.</param>
/// <param name="Play">Renders the sound.</param>
internal sealed record SoundDefinition(string Folder, string Name, int Quality, double Loudness, bool Loops, Func<Stereo> Play);
