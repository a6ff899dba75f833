namespace UI;

[Later("Player")]
public sealed class SelfHeadIconCompent : Component;
