namespace Pawnhollow.Rules;

/// <summary>Creates the object with the rulers of a board, for the name that the map gives to its rules.</summary>
public delegate GameObject RulesTemplate(BoardDefinition definition);
