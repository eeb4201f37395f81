namespace Corvane.Engine.Tests;

public sealed class LayoutTests : IDisposable
{
    private readonly World mWorld = new();

    public void Dispose() => mWorld.Dispose();

    private UiRect Rect(string name, UiRect? parent, Vector2 size, Action<UiRect>? configure = null)
    {
        var o = mWorld.NewObject(name, parent.Alive()?.Object);
        return o.Add<UiRect>(rect =>
        {
            rect.Size = size;
            configure?.Invoke(rect);
        });
    }

    private string Row(UiRect parent)
    {
        mWorld.Step(0.001f);
        return string.Join(" ", parent.Object.Children.ToArray().Where(c => c.Active).Select(c =>
        {
            var e = c.Find<UiRect>()!.EdgesIn(parent);
            return FormattableString.Invariant($"{e.X:0.##},{e.Y:0.##},{e.Z:0.##},{e.W:0.##}");
        }));
    }

    [Theory]
    [InlineData(0.5f, 0.5f, 0.5f, 0.5f, "-50,-20,50,20", "-50,-20,50,20")]             // stays in the middle
    [InlineData(1f, 1f, 1f, 1f, "450,280,550,320", "750,380,850,420")]                 // stays in the upper right corner
    [InlineData(0f, 0f, 1f, 1f, "-550,-320,550,320", "-850,-420,850,420")]             // grows with the parent
    [InlineData(0f, 1f, 1f, 1f, "-550,280,550,320", "-850,380,850,420")]               // a bar along the top
    public void Anchors_hold_a_rectangle_while_its_parent_grows(float minX, float minY, float maxX, float maxY, string before, string after)
    {
        var parent = Rect("parent", null, new(1000, 600));
        Rect("child", parent, default, r => (r.AnchorMin, r.AnchorMax, r.SizeDelta) = (new(minX, minY), new(maxX, maxY), new(100, 40)));
        Assert.Equal(before, Row(parent));
        parent.Size = new(1600, 800);
        Assert.Equal(after, Row(parent));
    }

    [Fact]
    public void Object_and_rectangle_move_together_and_stay_exact_far_away()
    {
        var canvas = Rect("canvas", null, new(1920, 1080));
        canvas.Object.Position = new(0, 3_280_000, 20_000);
        var box = Rect("box", canvas, new(200, 100), r => (r.AnchorMin, r.AnchorMax) = (new(0, 1), new(0, 1)));
        box.AnchoredPosition = new(150.1f, -60.3f);
        Assert.Equal(new Vector3(-809.9f, 479.7f, 0), box.Object.LocalPosition);
        box.Object.LocalPosition += new Vector3(0.1f, 0, 5);
        Assert.Equal(150.2f, box.AnchoredPosition.X, 3);
        Assert.Equal("-909.8,429.7,-709.8,529.7", Row(canvas));

        box.OffsetMin = new(10, -100);                                       // the other corner stays
        Assert.Equal("-950,440,-709.8,529.7", Row(canvas));
        var other = Rect("other", canvas, new(500, 500));
        box.Object.SetParent(other.Object);
        Assert.Equal(1, other.Object.ChildCount);
        Assert.Equal(-950 + 250 + 120.1f, box.AnchoredPosition.X, 1);        // now from the other's corner
    }

    [Fact]
    public void Copies_take_their_authored_place()
    {
        SceneObject root = new("root"), child = new("child");
        child.SetParent(root);
        root.Add<UiRect>(r => r.Size = new(400, 200));
        child.Add<UiRect>(r => (r.AnchorMin, r.AnchorMax, r.AnchoredPosition, r.SizeDelta) = (Vector2.One, Vector2.One, new(-30, -20), new(60, 40)));
        var copy = new Template("t", root).Copy();
        Assert.Equal("140,60,200,100", Row(copy.Find<UiRect>()!));
    }

    [Theory]
    [InlineData(0f, 1f, "-200,0,-150,50 -140,0,-90,50 -80,0,-30,50")]
    [InlineData(0.5f, 0.5f, "-85,-25,-35,25 -25,-25,25,25 35,-25,85,25")]
    public void Rows_place_their_children_side_by_side(float alignX, float alignY, string expected)
    {
        var row = Rect("row", null, new(400, 100));
        row.Object.Add<HorizontalLayout>(l => (l.Spacing, l.Alignment) = (10, new(alignX, alignY)));
        for (int i = 0; i < 3; i++) Rect($"{i}", row, new(50));
        Assert.Equal(expected, Row(row));
    }

    [Fact]
    public void Columns_and_their_fit_follow_every_change_below_them()
    {
        var column = Rect("column", null, new(100, 10), r => r.Pivot = new(0.5f, 1));
        column.Object.Add<VerticalLayout>(l => (l.Spacing, l.Padding) = (5, new(0, 7, 0, 3)));
        column.Object.Add<ContentFit>(f => f.Width = false);
        var a = Rect("a", column, new(100, 20));
        var b = Rect("b", column, new(100, 30));
        Assert.Equal("-50,-23,50,-3 -50,-58,50,-28", Row(column));
        Assert.Equal(65, column.Height);
        a.Height = 40;
        Assert.Equal("-50,-43,50,-3 -50,-78,50,-48", Row(column));
        b.Object.SiblingIndex = 0;
        Assert.Equal("-50,-33,50,-3 -50,-78,50,-38", Row(column));
        b.Object.Active = false;
        Assert.Equal("-50,-43,50,-3", Row(column));
        Assert.Equal(50, column.Height);
        a.Object.Destroy();
        mWorld.Step(0.001f);
        Assert.Equal(10, column.Height);
    }

    [Theory]
    [InlineData(0, "-100,55,-50,100 -40,55,10,100 20,55,70,100 -100,0,-50,45")]
    [InlineData(2, "-100,55,-50,100 -40,55,10,100 -100,0,-50,45 -40,0,10,45")]
    public void Grids_fill_row_after_row(int columns, string expected)
    {
        var grid = Rect("grid", null, new(200, 200));
        grid.Object.Add<GridLayout>(l => (l.CellSize, l.Spacing, l.Columns) = (new(50, 45), new(10), columns));
        for (int i = 0; i < 4; i++) Rect($"{i}", grid, new(1));
        Assert.Equal(expected, Row(grid));
    }
}
