namespace UI;

// The hero who counts down to joining the player.
public sealed partial class UIMainPopup
{
    [Later("Heroes")] void InitSpecialSkeletalHero() { }
    [Later("Heroes")] void RegisterEventOnUIMainSpecialHero() { }
    [Later("Heroes")] void RemoveSpecialSkeletalHero() { }
}
