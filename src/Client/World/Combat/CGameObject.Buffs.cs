namespace Vela.Client;

public partial class CGameObject // what shows on it for as long as a buff works
{
    /// <summary>Buffs that light up the model itself.</summary>
    static readonly Dictionary<string, string> ModelEffects = new()
    {
        ["buff_1011014_01"] = "effect9",
        ["buff_4011014_01"] = "effect10",
        ["buff_5011014_01"] = "effect11",
    };

    /// <summary>An effect that was asked for.</summary>
    sealed class BuffEffect
    {
        /// <summary>None while it loads.</summary>
        public MadeEffect ins;
    }

    readonly Dictionary<(string Buff, int Effect), BuffEffect> buffEffectMap = [];
    string mCurBuffDisplayID = "";
    /// <summary>The light on its model, which may still be on its way.</summary>
    string _buffLight = "";
    BuffEffect? shieldEffect;

    protected static DEffectControl Effects => Instance.Get<DEffectControl>()!;

    protected virtual void InitBuff() { }
    protected virtual void UnInitBuff() => DestroyAllBuffEffect();

    /// <summary>Shows the effects of all buffs that it should have. The server names one for each but the own role.</summary>
    protected virtual void SetBuffID()
    {
        var id = "";
        if (mVisualTrans == null || IsDead || mDataObject?.QueryPropString("BuffDisplayID", ref id) != true || id == mCurBuffDisplayID)
            return;
        DestroyBuffEffect(mCurBuffDisplayID);
        mCurBuffDisplayID = id;
        PlayBuffEffect(id);
    }

    public virtual void PlayBuffEffect(string buffId)
    {
        if (buffId.Length == 0)
            return;
        if (BuffClientData.GetTpl(buffId) is not { } row)
            LogHelper.ErrorFormat("[PlayBuffEffect] is error, tpl not found, buff id : {0}", buffId);
        else if (row.Effects is { } effects)
            foreach (var effect in effects)
                AddBuffEffect(effect, buffId);
        else if (ModelEffects.TryGetValue(buffId, out var light))
            EffectNode.ShowEffect(mFBX, _buffLight = light);
    }

    /// <summary>Shows one effect of a buff, anew if it is there.</summary>
    public void AddBuffEffect(int effectId, string buffId)
    {
        if (Effects.GetEffectInfo(effectId) is null)
            return;
        DelBuffEffect(effectId, buffId);
        var shown = buffEffectMap[(buffId, effectId)] = new();
        Create(effectId, shown, () => buffEffectMap.GetValueOrDefault((buffId, effectId)) == shown);
    }

    void Create(int effectId, BuffEffect shown, Func<bool> isWanted) =>
        Effects.CreateEffect(effectId, mVisualTrans.Alive()?.sceneObject, Position, hasWeight: true, effect =>
        {
            if (isWanted())
                shown.ins = new(effect);
            else // it was over before the effect had loaded
                Effects.DestroyEffect(effectId, effect);
        }, this);

    public void DelBuffEffect(int effectId, string buffId)
    {
        if (buffEffectMap.Remove((buffId, effectId), out var shown))
            Effects.DestroyEffect(effectId, shown.ins.Object);
    }

    public void DestroyBuffEffect(string buffId)
    {
        if (BuffClientData.GetEffects(buffId) is { } effects)
            foreach (var effect in effects)
                DelBuffEffect(effect, buffId);
        else if (ModelEffects.TryGetValue(buffId, out var light))
        {
            EffectNode.RemoveEffect(mFBX, light);
            _buffLight = "";
        }
    }

    /// <summary>Nothing shows on it any more, until it comes into view again.</summary>
    protected void DestroyAllBuffEffect()
    {
        foreach (var ((_, effect), shown) in buffEffectMap)
            Effects.DestroyEffect(effect, shown.ins.Object);
        buffEffectMap.Clear();
        (mCurBuffDisplayID, _buffLight) = ("", "");
        DestroyShieldEffect();
    }

    /// <summary>Who can't be seen hides these too.</summary>
    public void ShowBuffEffect(bool show)
    {
        foreach (var shown in buffEffectMap.Values)
            shown.ins.Object.Alive()?.SetActive(show);
    }

    /// <summary>Out of view nothing plays on it.</summary>
    void DeleteModelEffect() => ShowBuffEffect(false);

    /// <summary>A shield shows while it holds.</summary>
    void RefreshShieldEffect()
    {
        if (mShield < 1)
            DestroyShieldEffect();
        else if (shieldEffect is null && mVisualTrans != null && GameConfigManager.GetIntVal("ShieldEffectID") is not 0 and var id)
        {
            var shown = shieldEffect = new();
            Create(id, shown, () => shieldEffect == shown);
        }
    }

    void DestroyShieldEffect()
    {
        Effects.DestroyEffect(0, shieldEffect?.ins.Object);
        shieldEffect = null;
    }
}
