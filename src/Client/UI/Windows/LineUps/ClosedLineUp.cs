namespace UI;

/// <summary>Two line-ups are open from the start, and stages open the others one after another.</summary>
static class ClosedLineUp
{
    const int OpenFromTheStart = 2;

    /// <param name="index">Counted from 0. The texts are numbered from the third line-up on.</param>
    public static string WhatOpens(int index) => LocalizationMgr.Get($"Troops_Setting_Way{index - OpenFromTheStart + 1}");
}
