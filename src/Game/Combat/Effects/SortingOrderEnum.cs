/// <summary>The bands in which the picture is drawn, back to front.</summary>
public enum SortingOrderEnum
{
    _00_Water = -900,
    _01_WaterDecal = -800,
    _02_Ground = -700,
    _03_InaccessibleArea = -600,
    _04_Shadow_Horizontal = -500,
    _05_Puzzle = -400,
    _06_Hatch = -300,
    _07_Shadow_Vertical = -200,
    _08_GroundAttack = -100,
    _09_Default = 0,
    _10_Above = 100,
}
