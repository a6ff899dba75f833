namespace Dizi.Game.Sprite;

/// <summary>Plays a unit's frames by state and direction.</summary>
[Later("Formation")]
public class AutoAnimator : Component;
