namespace Vela.Client;

public partial class PlayerMainPanel // small signs that something waits for the player
{
    const string TipPool = PoolManagerUtils.PoolKey.Prefab_FuncTip;

    readonly Dictionary<string, SceneObject> dicTipBtns = [];

    /// <summary>Shows a sign.</summary>
    /// <param name="name">Its picture, by which it is known.</param>
    /// <param name="action">What a tap on it does.</param>
    public void ShowFuncTip(string name, UserDelegate.OnCallBack? action, Args? args)
    {
        if (dicTipBtns.GetValueOrDefault(name).Alive() is not { } tip)
        {
            if (CreateTip(name, action, args) is not { } made)
                return;
            dicTipBtns[name] = tip = made;
        }
        else
            BindButton(tip.FindChild<Button>("Btn"), () => action?.Invoke(args));
        tip.SetActive(true);
    }

    SceneObject? CreateTip(string icon, UserDelegate.OnCallBack? action, Args? args)
    {
        if (PoolManagerUtils.PopPrefab(TipPool, uiLeftBottom.Get<SceneObject>("FuncTip")) is not { } tip)
            return null;
        tip.transform.AttachTo(uiLeftBottom.Get<SceneObject>("TipParent")!.transform);
        BindIcon(tip.FindChild<UIImage>("Btn"), icon);
        tip.FindChild<UIText>("Caption")!.text = CaptionOf(icon);
        BindButton(tip.FindChild<Button>("Btn"), () => action?.Invoke(args));
        return tip;
    }

    /// <param name="bDestroy">It won't be needed again.</param>
    public void HideFuncBtn(string name, bool bDestroy)
    {
        if (dicTipBtns.GetValueOrDefault(name).Alive() is not { } tip)
            return;
        tip.SetActive(false);
        if (!bDestroy)
            return;
        AssetManager.Despawn(tip);
        dicTipBtns.Remove(name);
    }
}
