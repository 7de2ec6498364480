/*
 * Runs an item on the ground from its first frame until it is destroyed. FirstFrame reads the
 * configured values and hangs up the name plate. Frame then counts down the item's life and a
 * short rest, and once the rest is over asks TryPickUp whether the role can take it. Picked leads
 * to ItemPickup, which sends a trail to the role and destroys this object. Destroyed takes the
 * name plate down by the ident in mPickUpData, so that ident must stay the same while the item
 * lies there.
 */
namespace Vela.Client;

/// <summary>
/// Something that fell from a monster or out of a chest and lies on the ground with its name over it. The role picks it
/// up by coming near; what nobody picks up vanishes after a while. See <see cref="AddItemPickUP"/> for how it gets there.
/// </summary>
public sealed partial class ItemPickUp : Script
{
    const float RestBeforePickUp = 1.2f, RestBeforeNextTry = .5f;

    /// <summary>What a try to pick something up came to.</summary>
    const int Picked = 0, BagFull = 1, NotPossible = 2;

    PickUpData? mPickUpData;
    SceneObject? addEffect;
    CRoleObject? mRole;
    int modelID, modelEffectID, mstrItemPickupEffect;
    float mfDelayPickup, itemDestroyTime;
    bool inited;

    protected override void FirstFrame()
    {
        inited = true;
        // Without data, its iInfo or a role it goes at once. The methods below rely on this when
        // they use mPickUpData and iInfo without a check.
        if (mPickUpData is not { iInfo: not null } data || ObjectManager.mRole is not { } role)
        {
            DestroyObj(this);
            return;
        }
        mRole = role;
        mfDelayPickup = RestBeforePickUp;
        itemDestroyTime = GameConfigManager.GetFloatVal("ItemDestroyTime");
        mstrItemPickupEffect = GameConfigManager.GetIntVal("ItemPickUpEffect");
        Plates.Alive()?.AddItemName(data.strPickupIdent, transform, GetSceneItemName(data.iInfo.strID));
    }

    static PlayerHeadPanel? Plates => UIManager.GetPanelScript<PlayerHeadPanel>();

    protected override void Frame()
    {
        itemDestroyTime -= Clock.Delta;
        if (itemDestroyTime <= 0)
        {
            DestroyObj(this);
            return;
        }
        // When the body of the known role is gone, the current role is taken instead. The item's
        // life, counted above, runs on even while there is no role.
        if (mRole?.mFBX.IsAlive() != true)
            mRole = ObjectManager.mRole;
        if (mRole is null)
            return;
        // The rest runs until it is below 0, then each frame makes a try. BagFull starts a new
        // rest; NotPossible starts none, so a role that comes near is noticed in the next frame.
        if (mfDelayPickup >= 0)
            mfDelayPickup -= Clock.Delta;
        else if (TryPickUp(mRole) is var result && result == Picked)
            ItemPickup(mRole);
        else if (result == BagFull)
            mfDelayPickup = RestBeforeNextTry;
    }

    int TryPickUp(CRoleObject role)
    {
        if (iItemPickupDistance < 1)
        {
            LogHelper.Warning("拾取距离不对");
            return NotPossible;
        }
        if (MathUtils.Distance2DMoreEqual(transform.position, role.Position, iItemPickupDistance))
            return NotPossible;
        // Money needs no room. Anything else is refused if no place is free and the room left is
        // below the amount: with 0 free places and room for 3, an amount of 5 gives BagFull, 3
        // gives Picked.
        return mPickUpData is { bMoney: false, iInfo: { } info } data && RoomRules.FreePlacesFor(info) <= 0 && RoomRules.RoomFor(info) < data.amount ? BagFull : Picked;
    }

    void ItemPickup(CRoleObject role)
    {
        if (!role.mFBX.IsAlive())
            return;
        var data = mPickUpData!;
        if (data.isTrueDrop)
            MessageHandler.OnLogicPickUp(data.strConfig_ColorLevel, data.amount);
        // The callback is static and holds nothing of this item, which is destroyed right after
        // the call.
        Instance.Get<DEffectControl>()!.CreateMoveEffect(mstrItemPickupEffect, transform.position, role, static trail =>
        {
            if (!trailEffectList.Contains(trail))
                trailEffectList.Add(trail);
        });
        DestroyObj(this);
    }

    /// <summary>
    /// Equipment divides in whole numbers, so a ColorLevel of 47 gives 4; other kinds but Capital
    /// take the level as it is.
    /// </summary>
    int Quality => mPickUpData!.iInfo!.itemType switch
    {
        ItemInfoType.Equip => mPickUpData.ColorLevel / 10,
        ItemInfoType.Capital => 0,
        _ => mPickUpData.ColorLevel,
    };

    /// <summary>The name of its item with its number, in the colour of its quality.</summary>
    string GetSceneItemName(string item)
    {
        var data = mPickUpData!;
        var count = data.amount < 2 ? "" : " x" + data.amount;
        return data.iInfo!.itemType switch
        {
            ItemInfoType.Equip => LabelTool.Quality(GetString(item, StringType.EquipName) + count, Quality),
            ItemInfoType.Jewel => LabelTool.Quality(GetString(item, StringType.JewelName) + count, data.ColorLevel),
            ItemInfoType.Capital => UtilsItem.GetColorName(data.iInfo) + count,
            _ => LabelTool.Quality(UtilsItem.GetName(data.iInfo) + count, data.ColorLevel),
        };
    }

    /// <summary>The light around it that tells its quality.</summary>
    void LoadAddEffect()
    {
        if (modelEffectID == 0)
            return;
        if (EffectResourceData.GetTpl(modelEffectID) is null)
        {
            LogHelper.Error("Model is Error");
            return;
        }
        Effects.CreateEffect(modelEffectID, sceneObject, transform.position, hasWeight: false, light =>
        {
            // The light may arrive after the item has left StaticList; nobody would own it then,
            // so it is destroyed here.
            if (!StaticList.Contains(this))
            {
                Effects.DestroyEffect(0, light);
                return;
            }
            Effects.DestroyEffect(0, addEffect.Alive());
            addEffect = light;
            light.transform.AttachTo(transform);
        });
    }

    protected override void Destroyed()
    {
        if (mPickUpData is { } data)
            Plates.Alive()?.RemoveItemName(data.strPickupIdent);
    }
}
