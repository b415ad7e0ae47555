namespace Pawnhollow.Rules;

/// <summary>Makes the object with the rulers of a board, for the name that the map gives its rules.</summary>
public delegate GameObject RulesTemplate(BoardDefinition definition);
