using Pawnhollow.Sound;

return Workshop.Run(args);
