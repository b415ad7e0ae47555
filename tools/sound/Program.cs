using Pawnhollow.Sound;

return SoundBuilder.Run(args);
