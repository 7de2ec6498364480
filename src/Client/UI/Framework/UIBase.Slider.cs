namespace Vela.Client;

public abstract partial class UIBase
{
    const float RoundSeconds = 1;

    Slider? mSlider;
    Text? mlblVaue;
    float mEndValue;
    int mDeltaNum;

    /// <summary>Fills a bar so many full rounds and then up to its value, as when one gain lifts several levels. Its label shows afterwards.</summary>
    public void TweenSlider(Slider? component, float fromValue, float toValue, int deltaNum, Text? lblValue)
    {
        Tween.KillAll(this);
        (mSlider, mlblVaue, mEndValue, mDeltaNum) = (component, lblValue, toValue, deltaNum);
        lblValue.Alive()?.sceneObject.SetActive(false);
        FillFrom(fromValue);
    }

    public void OnNextTween() => FillFrom(0);

    void FillFrom(float value)
    {
        if (mDeltaNum-- > 0)
            Tween.Value(value, 1, RoundSeconds, OnUpdateTween).For(this).OnEnd(OnNextTween);
        else
            Tween.Value(value, mEndValue, RoundSeconds, OnUpdateTween).For(this).OnEnd(OnOverTween);
    }

    public void OnUpdateTween(float value)
    {
        if (mSlider.Alive() is { } slider)
            slider.value = value;
    }

    public void OnOverTween() => mlblVaue.Alive()?.sceneObject.SetActive(true);
}
