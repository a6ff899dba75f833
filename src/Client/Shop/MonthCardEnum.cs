namespace Logic;

public enum MonthCardEnum { Common = 1, Forever, Ad }
