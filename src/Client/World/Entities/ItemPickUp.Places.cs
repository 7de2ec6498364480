namespace Vela.Client;

public partial class ItemPickUp // how drops come into the scene, and go with it
{
    const string ItemPickEffect = "ItemPickEffect", ItemPickJob = "ItemPickJob";
    const float BetweenDrops = .2f, AboveGround = .3f;

    /// <summary>All that lie in the scene.</summary>
    static readonly List<ItemPickUp> StaticList = [];
    static readonly List<SceneObject> trailEffectList = [];

    static int ItemPickNormal, ItemPickGold;
    /// <summary>Grows with each scene that is left: what was still to fall there doesn't fall in the next one.</summary>
    static int _scenesLeft;

    /// <summary>The role is in a scene where things can lie.</summary>
    public static bool bUsed { get; private set; }
    /// <summary>Metres.</summary>
    public static int iItemPickupDistance { get; private set; }

    static DEffectControl Effects => Instance.Get<DEffectControl>()!;

    /// <summary>The role enters a scene.</summary>
    public static void SetPickupDistance(int sceneId) => (bUsed, iItemPickupDistance) = (true, GameConfigManager.GetIntVal("ItemPickupDistance"));

    /// <summary>The scene is left with all that lies in it.</summary>
    public static void DestroyAll()
    {
        bUsed = false;
        _scenesLeft++;
        for (var i = StaticList.Count - 1; i >= 0; i--)
            DestroyObj(StaticList[i]);
        StaticList.Clear();
        foreach (var trail in trailEffectList)
            Effects.DestroyEffect(0, trail.Alive());
        trailEffectList.Clear();
    }

    public static bool AddObj(ItemPickUp? drop)
    {
        if (drop == null)
            return false;
        StaticList.Add(drop);
        return true;
    }

    /// <summary>Takes something off the ground. False when it didn't lie there.</summary>
    public static bool DestroyObj(ItemPickUp drop)
    {
        var lay = StaticList.Remove(drop);
        if (drop.mPickUpData is { } data)
        {
            TimerManager.Destroy(data.strPickupIdent);
            if (lay)
                Plates.Alive()?.RemoveItemName(data.strPickupIdent);
        }
        drop.mPickUpData = null;
        Effects.DestroyEffect(0, drop.addEffect.Alive());
        drop.addEffect = null;
        Effects.DestroyEffect(drop.modelID, drop.sceneObject);
        return lay;
    }

    /// <summary>Rows of four before the entity.</summary>
    public static void AddItemBoxPickUP(List<PickUpData> drops)
    {
        const int Columns = 4;
        const float Apart = 2, Left = 4, Ahead = 3;
        for (var i = 0; i < drops.Count; i++)
        {
            var place = new Vector3(Left - Apart * (i % Columns), 0, Ahead + Apart * (i / Columns));
            var turn = drops[i].cNpc?.mVisualTrans.Alive()?.rotation ?? Quaternion.Identity;
            AddLater(drops[i], i, drops[i].npcPos + Vector3.Transform(place, turn) + new Vector3(0, AboveGround, 0));
        }
    }

    /// <summary>Around the entity.</summary>
    public static void AdditemPickUP(List<PickUpData> drops)
    {
        const float Nearest = 2, Farthest = 3;
        for (var i = 0; i < drops.Count; i++)
            AddLater(drops[i], i, UtilTools.GetRandomPosAndCanStand(drops[i].npcPos, Nearest, Farthest));
    }

    /// <summary>One after the other, so that a great heap doesn't stop the game.</summary>
    static void AddLater(PickUpData drop, int index, Vector3 place)
    {
        var scene = _scenesLeft;
        TimerManager.AddDelayTimer(drop.strPickupIdent, index * BetweenDrops, _ =>
        {
            if (scene == _scenesLeft)
                AddItemPickUP(drop, place, istate: 1, offsetY: 4, time: .6f, fNpcHeight: .5f, Ease.OutSine);
        });
    }

    /// <summary>Puts something into the scene: money lies where it belongs, items fly there over an arc.</summary>
    /// <param name="offsetY">How far the arc rises.</param>
    /// <param name="time">How many seconds the flight takes.</param>
    /// <param name="fNpcHeight">Where on the entity it begins.</param>
    public static void AddItemPickUP(PickUpData? data, Vector3 place, int istate, float offsetY, float time, float fNpcHeight, Ease easetype)
    {
        InitConstValue();
        if (data is not { iInfo: { } info })
            return;
        var light = GameConfigManager.GetIntVal(ItemPickEffect + (data.ColorLevel > 9 ? data.ColorLevel / 10 : data.ColorLevel));
        var model = ModelOf(data, info);
        if (EffectResourceData.GetTpl(model) is null)
        {
            LogHelper.Error("Model is Error");
            return;
        }
        data.dropItemEndPos = place;
        var scene = _scenesLeft;
        Effects.CreateEffect(model, data.npcPos, hasWeight: false, made =>
        {
            if (!bUsed || scene != _scenesLeft)
            {
                Effects.DestroyEffect(model, made);
                return;
            }
            made.Get<ObjectFlash>()?.Flash();
            var drop = made.GetOrAdd<ItemPickUp>();
            (drop.modelID, drop.modelEffectID) = (model, light);
            AddObj(drop);
            drop.OnPickUpComplete(data, istate, offsetY, time, fNpcHeight, easetype);
        });
    }

    public static void InitConstValue()
    {
        if (ItemPickNormal == 0)
            (ItemPickNormal, ItemPickGold) = (GameConfigManager.GetIntVal(nameof(ItemPickNormal)), GameConfigManager.GetIntVal(nameof(ItemPickGold)));
    }

    static int ModelOf(PickUpData data, ItemInfo info)
    {
        const int weapon = 1;
        return info.resource != 0 ? info.resource
            : data.bMoney ? ItemPickGold
            : info is EquipItemInfo { IsEquip: true } piece && UtilsItem.GetEquipPosition(piece.strEquipType) == weapon ? GameConfigManager.GetIntVal(ItemPickJob + info.iClasslimit)
            : ItemPickNormal;
    }

    void OnPickUpComplete(PickUpData data, int istate, float offsetY, float time, float fNpcHeight, Ease easetype)
    {
        sceneObject.name = $"{data.iInfo!.strID}:{data.strPickupIdent}";
        mPickUpData = data;
        LoadAddEffect();
        if (istate == 1 && data.type == Lies)
        {
            transform.SetLocal(data.dropItemEndPos, Rotation.FromEuler(0, Chance.Range(0, 360), 0), transform.localScale);
            Lie();
            return;
        }
        enabled = false;
        var flight = sceneObject.GetOrAdd<Parabola>();
        (flight.sunrise, flight.sunset) = (data.npcPos + new Vector3(0, fNpcHeight, 0), data.dropItemEndPos);
        (flight.mfOffsetY, flight.mfTime, flight.mEaseType, flight.OnComplete) = (offsetY, time, easetype, _ => Lie());
        flight.Reset();
    }

    void Lie()
    {
        enabled = true;
        // A model that lay in the scene before doesn't start by itself again.
        if (inited)
            FirstFrame();
    }
}
