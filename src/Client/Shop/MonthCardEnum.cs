namespace Logic;

/// <summary>
/// Types of cards. The type of a supply card is <see cref="Supplies"/> plus its row id. <see cref="Ad"/> isn't a card, but the page of
/// gifts for watching videos.
/// </summary>
public enum MonthCardEnum { Common = 1, Forever, Ad, Supplies }
