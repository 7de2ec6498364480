using static Vela.Client.AssetManager;

namespace Vela.Client;

/// <summary>The picture of the scene's map, and where the places of the scene lie on it.</summary>
public abstract class MapPicture
{
    Texture? _picture;
    bool _isReleased;

    /// <summary>Metres for each unit of the picture; 0 for a scene without a map.</summary>
    protected float rate { get; private set; }
    /// <summary>The place in the middle of the picture.</summary>
    protected Vector2 deltaVec { get; private set; }

    public UIRawImage? regionImage { get; protected set; }

    /// <summary>Takes the measures of the scene's map, and loads its picture.</summary>
    protected void LoadRegion()
    {
        var scene = GameSceneManager.sceneID.ToString();
        if (MapConfigManager.GetMapProperty(scene) is null)
            scene = GameSceneManager.mstrSceneID; // it stands on the ground of another one
        if (MapConfigManager.GetMapProperty(scene) is not { } row || regionImage.Alive() is not { } image)
            return;
        var height = image.rect.size.Y;
        LoadAsync("Textures/Map/" + scene, TYPERES.ETE_TEXTURE2D_PNG, args =>
        {
            if (args is not [Texture texture])
                return;
            if (_isReleased || image == null)
                Unload(texture);
            else
                image.texture = _picture = texture;
        });
        if (row is { ImageWidth: > 0, ImageHeight: > 0 })
            image.rect.SetSize(new Vector2(height * row.ImageHeight / row.ImageWidth, height));
        rate = 2 * row.Size / height;
        deltaVec = UtilTools.ParseVector2(row.DeltaPos);
    }

    /// <summary>Gives the picture back, also one that is still on its way, or whose panel has gone.</summary>
    public virtual void Release()
    {
        _isReleased = true;
        if (_picture != null && regionImage.Alive() is { } image && image.texture == _picture)
            image.texture = null;
        Unload(_picture);
        _picture = null;
    }

    /// <summary>From a place of the scene to the picture, counted from its middle. Without a map all lies there.</summary>
    public Vector3 TranslateVecter(Vector3 v) => rate <= 0 ? default : new((v.X - deltaVec.X) / rate, (v.Z - deltaVec.Y) / rate, 0);

    /// <summary>Places the role's arrow, which points where the role looks.</summary>
    protected void PlaceMarker(UIRect marker, Transform body)
    {
        var at = TranslateVecter(body.position);
        marker.anchoredPosition = new(at.X, at.Y);
        marker.localEulerAngles = new(0, 0, -body.localEulerAngles.Y);
        marker.SetAsLastSibling();
    }
}

/// <summary>The map of the whole scene. Others may place marks of their own on it.</summary>
public sealed class BigmapController : MapPicture
{
    readonly UIRect? player;
    Vector3 rolePrePos = NullVector.NULL_VECTOR3;

    public BigmapController(UICommonBind root)
    {
        (player, regionImage) = (root.Get<UIRect>("playerPos"), root.Get<UIRawImage>("regionImage"));
        LoadRegion();
    }

    /// <summary>From the picture to a place of the scene, on height 0.</summary>
    public Vector3 TranslateWorldVecter(Vector2 m) => new(m.X * rate + deltaVec.X, 0, m.Y * rate + deltaVec.Y);

    public void UpdateRoleSpritePos()
    {
        if (player.Alive() is not { } marker || ObjectManager.mRole?.mVisualTrans.Alive() is not { } body || body.position == rolePrePos)
            return;
        rolePrePos = body.position;
        PlaceMarker(marker, body);
    }
}
