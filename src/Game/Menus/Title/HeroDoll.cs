/// <summary>The hero as menus show him: pictures of his clothes that lie on one another, with his weapon between arm and hand.</summary>
public sealed class HeroDoll : Behaviour
{
    private const float LURE_SCALE = 0.6f;
    private const float EDGE = 225;                              // units from his middle, where the pictures end that he stands in

    // From the back to the front. The far leg is the near one again, a step aside.
    private static readonly (string Part, Vector2 Place)[] sParts =
    [
        ("Menu_Cape", default), ("Menu_Leg", new(42, 3)), ("Menu_Foot", new(42, 3)), ("Menu_Leg", default), ("Menu_Foot", default),
        ("Menu_Arm", default), ("Menu_Body", default), ("Menu_Head", default), ("Menu_Face", default), ("Menu_Hood", default), ("Menu_Hands", default),
    ];

    private static readonly Vector2 sGrip = new(69, 70);
    private static readonly Vector2 sLureBelowEyelet = new(6, -24);
    private static readonly Matrix3x2 sWeaponPose = Matrix3x2.CreateScale(2.2f) * Matrix3x2.CreateRotation(float.DegreesToRadians(55));     // of MenuBig

    [Content("of the hero's full height of 350; 1 is as he is drawn")] private float _scale = 1;

    private readonly List<SpriteRenderer> mPictures = [];

    /// <param name="armor">Its icon belongs to the drawing that has all of its parts.</param>
    public void Dress(Item_Armor? armor, AbstractWeapon? weapon, AbstractLure? lure)
    {
        while (mPictures.Count < sParts.Length + 2) AddPicture();
        string rod = weapon?.MenuIcon.Name.Split('/')[0] ?? "";
        string drawing = (armor?.MenuIcon.Name ?? "menu-hero/").Split('/')[0];
        var held = World.Content.FindSprite($"{rod}/MenuBig");
        float fit = held is null ? 1 : Math.Min(1, (EDGE - sGrip.X) / (held.Corner.X + held.Size.X));          // hammers and axes
        int at = 0;
        foreach (var (part, place) in sParts)
        {
            if (part == "Menu_Hands") Place(mPictures[at], held, sGrip, at++, fit);
            Place(mPictures[at], World.Content.FindSprite($"{drawing}/{part}") ?? World.Content.FindSprite($"menu-hero/{part}"), place, at++);
        }
        var eyelet = weapon is null ? default : Vector2.Transform(weapon.Eyelet, sWeaponPose);
        Place(mPictures[at], weapon is null ? null : lure?.MenuIcon, sGrip + fit * eyelet + sLureBelowEyelet, at, LURE_SCALE);
    }

    private void AddPicture()
    {
        var picture = World.NewObject($"picture {mPictures.Count}", Object);
        picture.Add<UiRect>();
        mPictures.Add(picture.Add<SpriteRenderer>());
    }

    private void Place(SpriteRenderer picture, Sprite? sprite, Vector2 place, int order, float size = 1)
    {
        picture.Sprite = sprite;
        picture.SortingOrder = order;
        picture.Object.LocalPosition = new(place * _scale, 0);
        picture.Object.LocalScale = new(size * _scale, size * _scale, 1);
    }
}
