namespace Game.Effect;

/// <summary>The hub of an effect: it starts, moves and ends its parts.</summary>
[Later("Level")]
public class TSEffect1 : Component;
